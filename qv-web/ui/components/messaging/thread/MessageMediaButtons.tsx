import { ACCEPTED_DOCUMENT_TYPES, ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import type { OutgoingDraft } from 'qv-core/utilities/outgoingDraft'
import { use, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { DocumentIcon, ImageIcon, PlusIcon } from '../../../dsc/icons'
import { useOutsideClick } from '../../../dsc/menu/useOutsideClick'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useFileUpload } from '../../../dsc/upload/useFileUpload'
import './MessageMediaButtons.css'
import { useMessagingState } from '../MessagingProvider'
import { type FileAttachment, isUploading, type MessageAttachment, type UploadStep } from '../messageAttachment'

const DOCUMENT_PICTURE = '/images/document.jpeg'

interface MessageMediaButtonsProps {
  /** The draft that gets the attachment. */
  draft: OutgoingDraft<MessageAttachment>
  isOpen: boolean
  setIsOpen(isOpen: boolean): void
}

export function MessageMediaButtons({ draft, isOpen, setIsOpen }: MessageMediaButtonsProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.thread.messageMediaButtons' })
  const close = () => setIsOpen(false)
  const { focusMessageInput } = useMessagingState()
  const continueWriting = () => {
    close()
    focusMessageInput()
  }
  const image = useImageAttachment(draft, continueWriting)
  const document = useDocumentAttachment(draft, continueWriting)
  const container = useRef<HTMLDivElement>(null)
  useOutsideClick([container], close)

  return (
    <div ref={container} className="message-media">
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

/** Updates the draft's attachment during its upload. If the user has chosen another file since, nothing changes. */
function useUploadIntoDraft({ getState, setAttachment, failAttachment }: OutgoingDraft<MessageAttachment>, type: FileAttachment['type']) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.thread.messageMediaButtons' })
  const { showToast } = use(ToastContext)
  const getOwnUpload = () => {
    const { attachment } = getState().draft
    return isUploading(attachment) && attachment.type === type ? attachment : undefined
  }
  const updateOwnUpload = (next: (current: FileAttachment) => MessageAttachment) => {
    const current = getOwnUpload()
    if (current) setAttachment(next(current))
  }
  return {
    replaceUpload: (attachment: MessageAttachment) => updateOwnUpload(() => attachment),
    onError(error: Error) {
      if (getOwnUpload()) failAttachment(error, () => showToast(t('file_lost', 'Your file could not be uploaded.'), null, 10_000))
    },
    options: {
      onProgress: ({ totalPercent: progress }: { totalPercent: number }) =>
        updateOwnUpload((current) => ({ ...current, loading: { type: 'uploading', progress } })),
    },
  }
}

function useImageAttachment(draft: OutgoingDraft<MessageAttachment>, continueWriting: () => void) {
  const { replaceUpload, ...callbacks } = useUploadIntoDraft(draft, 'image')
  const pictureOf = (file: File | File[], loading: UploadStep): MessageAttachment => ({
    type: 'image',
    mediaThumb: URL.createObjectURL(file as File),
    loading,
  })
  return useFileUpload({
    ...callbacks,
    fileType: ACCEPTED_IMAGE_TYPES,
    resizeBeforeUploading: true,
    onFileSelected(file) {
      continueWriting()
      draft.setAttachment(pictureOf(file, { type: 'resizing' }))
    },
    onPhotoResized: (file) => replaceUpload(pictureOf(file, { type: 'uploading' })),
    onUpload: (url) => replaceUpload({ type: 'image', mediaThumb: url! }),
  })
}

function useDocumentAttachment(draft: OutgoingDraft<MessageAttachment>, continueWriting: () => void) {
  const { replaceUpload, ...callbacks } = useUploadIntoDraft(draft, 'document')
  return useFileUpload({
    ...callbacks,
    fileType: ACCEPTED_DOCUMENT_TYPES,
    onFileSelected() {
      continueWriting()
      draft.setAttachment({ type: 'document', mediaThumb: DOCUMENT_PICTURE, loading: { type: 'uploading' } })
    },
    onUpload: (url, file) => replaceUpload({ type: 'document', title: (file as File).name, link: url, mediaThumb: DOCUMENT_PICTURE }),
  })
}
