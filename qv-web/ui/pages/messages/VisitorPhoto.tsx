import { useTranslation } from 'react-i18next'
import { CameraIcon, CheckmarkIcon } from '../../dsc/icons'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { ImagePicker } from '../../dsc/image/ImagePicker'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import { useModal } from '../../dsc/overlay/useModal'

const WIDTH = 190

interface VisitorPhotoProps {
  photo?: string
  setPhoto(url: string): void
}

export function VisitorPhoto({ photo, setPhoto }: VisitorPhotoProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const [src, srcSet] = getBackgroundImageSet(photo, WIDTH)
  const choose = () => newModal(<ImagePicker onImageSelect={setPhoto} />, { className: 'image-picker-modal no-bottom-padding full-height' })
  return (
    <button
      type="button"
      className="visitor-photo"
      aria-label={t('common:imports.qvWeb.ui.pages.join.choose_photo', 'Choose a photo')}
      onClick={choose}
    >
      <ImageSetBackground src={src} srcSet={srcSet} className="visitor-photo-picture">
        {!photo && <CameraIcon size={26} />}
      </ImageSetBackground>
      {photo && (
        <span className="visitor-photo-chosen">
          <CheckmarkIcon size={14} />
        </span>
      )}
    </button>
  )
}
