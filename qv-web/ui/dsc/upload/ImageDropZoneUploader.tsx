import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { useTranslation } from 'react-i18next'
import { LoaderBar } from '../feedback/LoaderBar'
import { ImageIcon } from '../icons'
import { getBackgroundImageSet } from '../image/backgroundImageSet'
import { ImageSetBackground } from '../image/ImageSetBackground'
import { DragAndDrop } from './DragAndDrop'
import './ImageDropZoneUploader.css'
import { type FieldUploadProps, useFieldUpload } from './useFieldUpload'

interface ImageDropZoneUploaderProps extends FieldUploadProps {
  currentImage?: string | null
  containImage?: boolean
  darkBackground?: boolean
  /** Makes the upload area an invisible layer over the caller's own picture. */
  editScreen?: boolean
}

export function ImageDropZoneUploader(props: ImageDropZoneUploaderProps) {
  const { currentImage, containImage = false, darkBackground = false, editScreen = false, ...field } = props
  const { t } = useTranslation()
  const { uploadProgress, isUploading, error, handleDrop, handleFileSelect } = useFieldUpload(field, ACCEPTED_IMAGE_TYPES.join())
  const [src, srcSet] = getBackgroundImageSet(currentImage)
  const look = containImage ? `contain-image ${darkBackground ? 'dark-background' : ''}` : ''

  return (
    <div className={`columns-container image-drop-zone ${editScreen ? 'over-picture' : ''}`}>
      <LoaderBar isLoading={isUploading} error={error} />
      <div className="half-col">
        <DragAndDrop handleDrop={handleDrop}>
          <button type="button" className="media-post-upload" aria-busy={isUploading} onClick={handleFileSelect}>
            <ImageIcon className="image-icon" size={32} />
            <span>{t('common:imports.qvWeb.ui.dsc.upload.ImageDropZoneUploader.drop', 'Drag and drop')}</span>
            <span className="sub-text">
              {t('common:imports.qvWeb.ui.dsc.upload.ImageDropZoneUploader.browse', 'or click to browse for a file')}
            </span>
            {isUploading && <span className="sub-text">{uploadProgress}%</span>}
          </button>
        </DragAndDrop>
      </div>
      {currentImage && (
        <div className="half-col">
          <ImageSetBackground
            src={src}
            srcSet={srcSet}
            style={{ backgroundSize: containImage ? 'contain' : 'cover' }}
            className={`current-image-container ${look}`}
          >
            <div className="chosen-image" />
          </ImageSetBackground>
        </div>
      )}
    </div>
  )
}
