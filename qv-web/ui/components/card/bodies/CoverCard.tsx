import type { ReactNode } from 'react'
import { getBackgroundImageSet } from '../../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../../dsc/image/ImageSetBackground'
import './CoverCard.css'

interface CoverCardProps {
  /** Determines the default picture. */
  title: string | null | undefined
  picture: string | null | undefined
  /** Shown on top of the picture. */
  badge?: ReactNode
  children: ReactNode
}

/** A wide picture with text below it, used by events, articles and lessons. */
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
