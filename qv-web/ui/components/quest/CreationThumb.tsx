import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage, getDefaultThumbImage } from '../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import { Picture } from '../../dsc/image/Picture'
import './CreationThumb.css'

interface CreationThumbProps {
  foreground?: string | null
  background?: string | null
  title?: string | null
  hideTitle?: boolean
  /** For the top of a card. */
  isWide?: boolean
}

/** The picture of a creation in front of its background. */
export function CreationThumb({ foreground, background, title, hideTitle = false, isWide = false }: CreationThumbProps) {
  const [src, srcSet] = getBackgroundImageSet(background || getDefaultCoverImage(title))
  return (
    <div className={`creation-thumb ${isWide ? 'wide' : ''}`}>
      <ImageSetBackground src={src} srcSet={srcSet} className="creation-thumb-ground" />
      <Picture url={foreground || getDefaultThumbImage(title)} disableLink />
      {!hideTitle && <h2>{title}</h2>}
    </div>
  )
}
