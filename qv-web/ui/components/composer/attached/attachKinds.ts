/** The types of attachments of a new post. */
export const AttachKind = {
  ATTACH_IMAGE: 'attach_image',
  ATTACH_IMAGE_SQUARE: 'attach_image_square',
  ATTACH_VIDEO: 'attach_video',
  ATTACH_DOCUMENT: 'attach_document',
  /** A link to a web page. */
  ATTACH_TEXT: 'attach_text',
  ATTACH_STORY_CARD: 'ATTACH_STORY_CARD',
  /** A card that was filled in with its own form. */
  ATTACH_FORM: 'attach_form',
} as const
export type AttachKind = (typeof AttachKind)[keyof typeof AttachKind]
