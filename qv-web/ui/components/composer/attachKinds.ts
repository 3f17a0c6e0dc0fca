/** What can be attached to a post that is being written. */
export const AttachKind = {
  ATTACH_NONE: 'attach_none',
  ATTACH_IMAGE: 'attach_image',
  ATTACH_IMAGE_SQUARE: 'attach_image_square',
  ATTACH_VIDEO: 'attach_video',
  ATTACH_DOCUMENT: 'attach_document',
  /** The address of a page. */
  ATTACH_TEXT: 'attach_text',
  ATTACH_AUDIO: 'attach_audio',
  ATTACH_EVENT: 'attach_event',
  ATTACH_BLOG: 'attach_blog',
  ATTACH_COURSE: 'attach_course',
  ATTACH_RESEARCH: 'attach_research',
  ATTACH_PLEDGE: 'attach_pledge',
  ATTACH_MOBILIZE: 'attach_mobilize',
  ATTACH_MOBILIZATION: 'attach_mobilization',
  ATTACH_POSTBOX: 'attach_postbox',
  ATTACH_VOTEGALLERY: 'attach_votegallery',
  ATTACH_LINKTILE: 'attach_linktile',
  ATTACH_HEADER: 'attach_header',
  ATTACH_MAP: 'attach_map',
  ATTACH_CUSTOM_FIELDS_SUMMARY: 'attach_custom_fields_summary',
  ATTACH_META_CHANNEL: 'ATTACH_META_CHANNEL',
  ATTACH_DYNAMIC_CARD: 'ATTACH_DYNAMIC_CARD',
  ATTACH_STORY_CARD: 'ATTACH_STORY_CARD',
} as const
export type AttachKind = (typeof AttachKind)[keyof typeof AttachKind]
