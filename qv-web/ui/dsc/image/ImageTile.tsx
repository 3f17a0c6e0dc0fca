import { SPINNER_ANIMATION } from '../animation/drawings'
import { LottieAnimation } from '../animation/LottieAnimation'
import { SmartLink } from '../link/SmartLink'
import './ImageTile.css'
import { Picture } from './Picture'

interface ImageTileProps {
  imageUrl: string
  ariaLabel: string
  onClick(): void
  isUploadImage?: boolean
  /** Whether a picture is being uploaded. Meanwhile, no other one can be chosen. */
  imageBeingUploaded?: boolean
  loadingText?: string
  attributionLink?: string
  attributionName?: string
}

export function ImageTile(props: ImageTileProps) {
  const { imageUrl, ariaLabel, onClick, isUploadImage, imageBeingUploaded, loadingText, attributionLink, attributionName } = props
  return (
    <section className={`image-wrapper ${isUploadImage && !imageBeingUploaded ? 'upload-tile' : ''}`}>
      <button
        type="button"
        aria-label={ariaLabel}
        className={imageBeingUploaded ? 'disabled' : undefined}
        disabled={imageBeingUploaded}
        onClick={onClick}
      >
        {isUploadImage && imageBeingUploaded && (
          <section className="image-loading" role="status">
            <LottieAnimation lottieData={SPINNER_ANIMATION} width={72} height={72} customStyle={{ opacity: 1 }} />
            <span className="loading-text">{loadingText}</span>
          </section>
        )}
        <Picture url={imageUrl} disableLink />
      </button>
      {attributionLink && attributionName && (
        <SmartLink to={attributionLink} className="photo-attribution">
          {attributionName}
        </SmartLink>
      )}
    </section>
  )
}
