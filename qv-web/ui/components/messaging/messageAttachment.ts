import type { AddMessageInput } from 'qv-core/graphql/generated/schemaTypes'
import type { ContentCard } from '../card/contentCard'

export type UploadStep = { type: 'resizing' } | { type: 'uploading'; progress?: number }

interface UploadedAttachment {
  mediaThumb: string
  /** Upload progress. The message can't be sent while this is set. */
  loading?: UploadStep
}

export type FileAttachment =
  ({ type: 'image' } & UploadedAttachment) | ({ type: 'document'; title?: string; link?: string } & UploadedAttachment)

/** The attachment of a message that is being written. */
export type MessageAttachment = FileAttachment | { type: 'content-card'; card: ContentCard }

export const isUploading = (attachment: MessageAttachment | undefined): attachment is FileAttachment =>
  attachment !== undefined && 'loading' in attachment && attachment.loading !== undefined

/** A card is sent as its URL, a file as it is. */
export function toAttachmentInput(attachment: MessageAttachment | undefined): Pick<AddMessageInput, 'attachment' | 'attachmentUrl'> {
  if (attachment?.type === 'content-card') return { attachment: null, attachmentUrl: attachment.card.url }
  return { attachment: attachment ?? null, attachmentUrl: null }
}
