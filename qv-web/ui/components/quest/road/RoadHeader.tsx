import '@fontsource/mouse-memoirs/400.css'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { Picture } from '../../../dsc/image/Picture'
import { HeaderBottomMask } from './HeaderBottomMask'
import { RainbowWithImage } from './RainbowWithImage'
import './Road.css'
import { getRoadPicture } from './roadLook'

/** A road, or the form's state of a new one. */
interface RoadHeaderData {
  title?: string | null
  description?: string | null
  author?: { profile?: { full_name?: string | null } | null } | null
  media?: { icon?: string | null } | null
  rainbowRoadSettings?: { header?: { image?: string | null; showTopInfo?: boolean | null } | null } | null
}

interface RoadHeaderProps {
  road: RoadHeaderData
  /** Animations in the sky, shown in front of the picture, which may cover the whole header. */
  sky?: ReactNode
  /** Shown over the picture. */
  children?: ReactNode
}

/** The title and author of a road, with its own picture or an arch below. */
export function RoadHeader({ road, sky, children }: RoadHeaderProps) {
  const { title, description, author, media, rainbowRoadSettings } = road
  const { image, showTopInfo } = rainbowRoadSettings?.header ?? {}
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.rainbowRoad' })
  const picture = getRoadPicture(image, title)
  const name = author?.profile?.full_name
  return (
    <header className="rainbow-road-header">
      <section className="rainbow-road-words">
        {showTopInfo !== false && (
          <div className="rainbow-road-top">
            <RainbowWithImage url={media?.icon || getDefaultThumbImage(title)} />
            <p>
              <span>{t('rainbow_road', 'Rainbow road')}</span>
              {name && <>by {name}</>}
            </p>
          </div>
        )}
        <h1>{title}</h1>
        {description && <p>{description}</p>}
      </section>
      {picture ? (
        <>
          <div className="header-background-image sky" />
          <div className="header-background-image mask-round-top" />
          <div className="header-background-image image-mask" />
          <Picture url={picture} className="header-bg" disableLink resolutions={[400, 600, 1200]} maxWidth={600} />
          {sky}
        </>
      ) : (
        <HeaderBottomMask />
      )}
      {children}
    </header>
  )
}
