/** What can be attached to a post that is being written. */
export const AttachKind = {
  ATTACH_IMAGE: 'attach_image',
  ATTACH_IMAGE_SQUARE: 'attach_image_square',
  ATTACH_VIDEO: 'attach_video',
  ATTACH_DOCUMENT: 'attach_document',
  /** The address of a page. */
  ATTACH_TEXT: 'attach_text',
  ATTACH_STORY_CARD: 'ATTACH_STORY_CARD',
  /** A card that a form of its own has filled in. */
  ATTACH_FORM: 'attach_form',
} as const
export type AttachKind = (typeof AttachKind)[keyof typeof AttachKind]
