import type { AddMessageInput } from 'qv-core/graphql/generated/schemaTypes'
import type { ContentCard } from '../card/contentCard'

export type UploadStep = { type: 'resizing' } | { type: 'uploading'; progress?: number }

interface UploadedAttachment {
  mediaThumb: string
  /** While it is on its way; until then it can't be sent. */
  loading?: UploadStep
}

export type FileAttachment =
  ({ type: 'image' } & UploadedAttachment) | ({ type: 'document'; title?: string; link?: string } & UploadedAttachment)

/** What goes with a message that is being written. */
export type MessageAttachment = FileAttachment | { type: 'content-card'; card: ContentCard }

export const isUploading = (attachment: MessageAttachment | undefined): attachment is FileAttachment =>
  attachment !== undefined && 'loading' in attachment && attachment.loading !== undefined

/** A card that exists is sent by its address, a file as it is. */
export function toAttachmentInput(attachment: MessageAttachment | undefined): Pick<AddMessageInput, 'attachment' | 'attachmentUrl'> {
  if (attachment?.type === 'content-card') return { attachment: null, attachmentUrl: attachment.card.url }
  return { attachment: attachment ?? null, attachmentUrl: null }
}
