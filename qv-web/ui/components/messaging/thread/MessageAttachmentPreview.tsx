import { useTranslation } from 'react-i18next'
import { SPINNER_ANIMATION } from '../../../dsc/animation/drawings'
import { LottieAnimation } from '../../../dsc/animation/LottieAnimation'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon } from '../../../dsc/icons'
import { Picture } from '../../../dsc/image/Picture'
import { getImageUploadStatusText } from '../../../dsc/upload/imageUploadState'
import type { MessageAttachment } from '../messageAttachment'
import './MessageAttachmentPreview.css'
import { MessageCard } from './MessageCard'

interface MessageAttachmentPreviewProps {
  attachment: MessageAttachment
  remove(): void
}

export function MessageAttachmentPreview({ attachment, remove }: MessageAttachmentPreviewProps) {
  const { t } = useTranslation()
  const removeButton = (label: string) => (
    <IconButton size="small" label={label} onClick={remove}>
      <CloseIcon size={16} />
    </IconButton>
  )
  if (attachment.type === 'content-card') {
    return (
      <div className="message-attachment-preview-card">
        <MessageCard card={attachment.card} isRow />
        {removeButton(t('common:imports.qvWeb.ui.components.messaging.thread.messageAttachmentPreview.remove_card', 'Remove the card'))}
      </div>
    )
  }

  const { type, mediaThumb, loading } = attachment
  const status = getImageUploadStatusText({ image: mediaThumb, loading }, t)
  return (
    <figure className={`message-attachment-preview message-attachment-preview-${type} ${loading ? 'loading' : ''}`.trimEnd()}>
      <Picture url={mediaThumb} resolutions={[50, 100, 200]} maxWidth={200} disableLink>
        {loading && <LottieAnimation lottieData={SPINNER_ANIMATION} width={40} height={40} customStyle={{ opacity: 1 }} />}
      </Picture>
      <figcaption dir="auto">{status ?? (type === 'document' && attachment.title)}</figcaption>
      {!loading &&
        removeButton(t('common:imports.qvWeb.ui.components.messaging.thread.messageAttachmentPreview.remove', 'Remove the file'))}
    </figure>
  )
}
