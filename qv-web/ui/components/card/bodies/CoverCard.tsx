import type { ReactNode } from 'react'
import { getBackgroundImageSet } from '../../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../../dsc/image/ImageSetBackground'
import './CoverCard.css'

interface CoverCardProps {
  /** Chooses the picture when there is none. */
  title: string | null | undefined
  picture: string | null | undefined
  /** Lies on the picture. */
  badge?: ReactNode
  children: ReactNode
}

/** A wide picture with words below it: the look of events, articles and lessons. */
export function CoverCard({ title, picture, badge, children }: CoverCardProps) {
  const [src, srcSet] = getBackgroundImageSet(picture || getDefaultCoverImage(title), 600)
  return (
    <>
      <ImageSetBackground className="cover-card-picture" src={src} srcSet={srcSet}>
        {badge}
      </ImageSetBackground>
      <div className="cover-card-text">{children}</div>
    </>
  )
}
