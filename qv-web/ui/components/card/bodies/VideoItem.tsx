import { isNativePlatform } from 'qv-core/services/phoneShell'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { PlayIcon } from '../../../dsc/icons'
import { getBackgroundImageSet } from '../../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../../dsc/image/ImageSetBackground'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { getEmbedUrl } from '../embedUrl'
import { ErrorPhotoItem } from './ErrorPhotoItem'
import type { MediaItemProps } from './MediaCardBody'
import './VideoItem.css'

/** The app on iOS can't play videos in an iframe. */
const opensExternally = () => isNativePlatform() && /ipad|iphone/i.test(navigator.userAgent) && !navigator.userAgent.includes('CriOS')

/** A video whose player is only loaded when the viewer presses play. */
export function VideoItem({ card }: Pick<MediaItemProps, 'card'>) {
  const { t } = useTranslation()
  const [isPlaying, setIsPlaying] = useState(false)
  const { source } = card.links ?? {}
  const player = getEmbedUrl(source, true)
  if (!player) return <ErrorPhotoItem />

  const [src, srcSet] = getBackgroundImageSet(card.media?.thumb || getDefaultCoverImage(source), 600)
  const play = t('common:play', 'Play')
  return (
    <section className="mc-media-item video-item">
      {isPlaying ? (
        <iframe src={player} title={player} allow="autoplay; fullscreen" allowFullScreen />
      ) : (
        <>
          <ImageSetBackground className="mc-media-item-bg" src={src} srcSet={srcSet} />
          {opensExternally() ? (
            <SmartLink to={player} className="video-play" aria-label={play}>
              <PlayIcon size={28} />
            </SmartLink>
          ) : (
            <button type="button" className="video-play" aria-label={play} onClick={() => setIsPlaying(true)}>
              <PlayIcon size={28} />
            </button>
          )}
        </>
      )}
    </section>
  )
}
