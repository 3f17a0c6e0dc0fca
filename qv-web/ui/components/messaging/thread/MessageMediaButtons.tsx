import { ACCEPTED_DOCUMENT_TYPES, ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { DocumentIcon, ImageIcon, PlusIcon } from '../../../dsc/icons'
import { useOutsideClick } from '../../../dsc/menu/useOutsideClick'
import { useFileUpload } from '../../../dsc/upload/useFileUpload'
import './MessageMediaButtons.css'
import type { UploadStep } from '../messageAttachment'
import { useUploadedAttachment } from './useComposer'

const DOCUMENT_PICTURE = '/images/document.jpeg'

interface MessageMediaButtonsProps {
  isOpen: boolean
  setIsOpen(isOpen: boolean): void
}

/** What can go with a message. */
export function MessageMediaButtons({ isOpen, setIsOpen }: MessageMediaButtonsProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.thread.messageMediaButtons' })
  const close = () => setIsOpen(false)
  const image = useImageAttachment(close)
  const document = useDocumentAttachment(close)
  const place = useRef<HTMLDivElement>(null)
  useOutsideClick([place], close)

  return (
    <div ref={place} className="message-media">
      <LoaderBar isLoading={image.isLoading || document.isLoading} error={image.error ?? document.error} />
      <IconButton
        label={t('attach', 'Attach a file')}
        className="message-media-toggle"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        <PlusIcon size={22} />
      </IconButton>
      <div className="message-media-panel" inert={!isOpen}>
        <button type="button" onClick={image.handleFileSelect}>
          <ImageIcon />
          {t('upload_image', 'Upload Image')}
        </button>
        <button type="button" onClick={document.handleFileSelect}>
          <DocumentIcon />
          {t('upload_document', 'Upload Document')}
        </button>
      </div>
    </div>
  )
}

function useImageAttachment(close: () => void) {
  const { show, finish } = useUploadedAttachment()
  const showFile = (file: File | File[], loading: UploadStep) =>
    show({ type: 'image', mediaThumb: URL.createObjectURL(file as File), loading })
  return useFileUpload({
    fileType: ACCEPTED_IMAGE_TYPES,
    resizeBeforeUploading: true,
    onFileSelected(file) {
      close()
      showFile(file, { type: 'resizing' })
    },
    onPhotoResized: (file) => showFile(file, { type: 'uploading' }),
    options: {
      onProgress: ({ totalPercent: progress }) =>
        show((present) => (present?.type === 'image' ? { ...present, loading: { type: 'uploading', progress } } : present)),
    },
    onUpload: (url) => finish({ type: 'image', mediaThumb: url! }),
    onError: () => show(undefined),
  })
}

function useDocumentAttachment(close: () => void) {
  const { show, finish } = useUploadedAttachment()
  const showProgress = (progress?: number) =>
    show({ type: 'document', mediaThumb: DOCUMENT_PICTURE, loading: { type: 'uploading', progress } })
  return useFileUpload({
    fileType: ACCEPTED_DOCUMENT_TYPES,
    onFileSelected() {
      close()
      showProgress()
    },
    options: { onProgress: ({ totalPercent }) => showProgress(totalPercent) },
    onUpload: (url, file) => finish({ type: 'document', title: (file as File).name, link: url, mediaThumb: DOCUMENT_PICTURE }),
    onError: () => show(undefined),
  })
}
