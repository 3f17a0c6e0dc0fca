import { useTranslation } from 'react-i18next'
import { ProgressBar } from '../../../dsc/feedback/ProgressBar'
import { ImageSlider } from '../../card/bodies/ImageSlider'
import './UploadPreview.css'
import type { UploadingFiles } from './useAttachmentUpload'

export function UploadPreview({ files: { pictures, names, percent } }: { files: UploadingFiles }) {
  const { t } = useTranslation()
  return (
    <div className="attachment-preview upload-preview">
      {pictures.length > 0 ? <ImageSlider images={pictures} disableExternalLink /> : <p dir="auto">{names.join(', ')}</p>}
      <ProgressBar completed={percent} label={t('common:uploading', 'Uploading')} />
    </div>
  )
}
