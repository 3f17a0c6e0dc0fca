// All types of cards. These values are stored by the server.

/** The types that can be created, in the order in which they are offered. */
export const CARD_TYPES = {
  CARD_IMAGE: 'image',
  CARD_IMAGE_FULL: 'image_full',
  CARD_IMAGE_SQUARE: 'image_square',
  CARD_LINK: 'link',
  CARD_VIDEO: 'video',
  CARD_DOCUMENT: 'document',
  CARD_TEXT: 'text',
  CARD_PROFILE: 'profile',
  CARD_POSITION: 'position',
  CARD_COLLECTION: 'collection',
  CARD_COURSE: 'course',
  CARD_SUMMARY: 'summary',
  CARD_CHANNEL: 'channel',
  CARD_LIBRARY: 'library',
  CARD_SHELF: 'shelf',
  CARD_BOOK: 'book',
  CARD_CHAPTER: 'chapter',
  CARD_PLEDGE: 'pledge',
  CARD_MOBILIZE: 'mobilize',
  CARD_EVENT: 'event',
  CARD_AUDIO: 'audio',
  CARD_PLATFORM: 'platform',
  CARD_QUOTE: 'quote',
  CARD_EMBED: 'embed',
  CARD_RESEARCH: 'research',
  CARD_POSTBOX: 'postbox',
  CARD_VOTE_GALLERY: 'votegallery',
  CARD_LINK_TILE: 'linktile',
  CARD_HEADER: 'header',
  CARD_MAP: 'map',
  CARD_BLOG: 'blog',
  CARD_MOBILIZATION: 'mobilization',
  CARD_POSTING: 'posting',
  CARD_FORMSPEC: 'formspec',
  CARD_TASK: 'task',
  CARD_CUSTOM_FIELDS_SUMMARY: 'custom_fields_summary',
  CARD_RAINBOW_ROAD: 'rainbow_road',
  CARD_GROUP: 'group',
  CARD_META_CHANNEL: 'metachannel',
  CARD_DYNAMIC: 'dynamic',
  CARD_CREATION: 'creation',
  CARD_STORY: 'story',
  CARD_SURVEY: 'survey',
} as const

export const {
  CARD_IMAGE,
  CARD_IMAGE_FULL,
  CARD_IMAGE_SQUARE,
  CARD_LINK,
  CARD_VIDEO,
  CARD_DOCUMENT,
  CARD_TEXT,
  CARD_PROFILE,
  CARD_POSITION,
  CARD_COLLECTION,
  CARD_COURSE,
  CARD_SUMMARY,
  CARD_CHANNEL,
  CARD_LIBRARY,
  CARD_SHELF,
  CARD_BOOK,
  CARD_CHAPTER,
  CARD_PLEDGE,
  CARD_MOBILIZE,
  CARD_EVENT,
  CARD_AUDIO,
  CARD_PLATFORM,
  CARD_QUOTE,
  CARD_EMBED,
  CARD_RESEARCH,
  CARD_POSTBOX,
  CARD_VOTE_GALLERY,
  CARD_LINK_TILE,
  CARD_HEADER,
  CARD_MAP,
  CARD_BLOG,
  CARD_MOBILIZATION,
  CARD_POSTING,
  CARD_FORMSPEC,
  CARD_TASK,
  CARD_CUSTOM_FIELDS_SUMMARY,
  CARD_RAINBOW_ROAD,
  CARD_GROUP,
  CARD_META_CHANNEL,
  CARD_DYNAMIC,
  CARD_CREATION,
  CARD_STORY,
  CARD_SURVEY,
} = CARD_TYPES

/** A post that looks for volunteers. */
export const CARD_VOLUNTEER = 'volunteer'
export const CARD_SHOPPING_CART = 'shopping_cart'

export const ALIAS_EXTERNAL_LINK = 'alias_external_link'
/** A tile that opens a form, by default the one to create a group. */
export const ALIAS_GENERATOR = 'alias_generator'
export const ALIAS_GROUP = 'alias_group'
export const ALIAS_USER = 'alias_user'
export const ALIAS_MESSAGE_THREAD = 'alias_message_thread'
/** A picture in a post with several pictures, or in a story. */
export const ALIAS_IMAGE = 'alias_image'
export const ALIAS_SQUARE_IMAGE = 'alias_square_image'

/** In a list of types, this entry stands for all types. */
export const ANY_CARD_TYPE = '*'

/** Posts whose attachment is one or more pictures. */
export const IMAGE_CARD_TYPES: readonly string[] = [CARD_IMAGE, CARD_IMAGE_SQUARE]

/** Types whose label ends in "post", such as "Image post". All others have a plain label, such as "Channel". */
export const POST_LABEL_TYPES: readonly string[] = [CARD_BLOG, CARD_IMAGE, CARD_LINK, CARD_VIDEO, CARD_DOCUMENT, CARD_TEXT]

/** The purposes of chapters and collections. */
export const CARD_SUBTYPES = {
  STANDARD: 'STANDARD',
  USERFEED: 'USERFEED',
  SYSTEM: 'SYSTEM',
  PERSONAL: 'PERSONAL',
  DASHBOARD: 'DASHBOARD',
  SECONDARY_DASHBOARD: 'SECONDARY_DASHBOARD',
  PUBLIC_DASHBOARD: 'PUBLIC_DASHBOARD',
  DIRECTORY: 'DIRECTORY',
  CHANNEL: 'CHANNEL',
  DISTINCT_JOBS: 'DISTINCT_JOBS',
  DISTINCT_VOLUNTEER: 'DISTINCT_VOLUNTEER',
  DISTINCT_ACTION_CAMPAIGNS: 'DISTINCT_ACTION_CAMPAIGNS',
  DISTINCT_EVENT: 'DISTINCT_EVENTS',
  CUSTOM_RAINBOW_ROAD: 'CUSTOM_RAINBOW_ROAD',
  QUESTABLE_RAINBOW_ROAD: 'QUESTABLE_RAINBOW_ROAD',
} as const

export const {
  DISTINCT_JOBS: SUBTYPE_DISTINCT_JOBS,
  DISTINCT_VOLUNTEER: SUBTYPE_DISTINCT_VOLUNTEER,
  DISTINCT_ACTION_CAMPAIGNS: SUBTYPE_DISTINCT_ACTION_CAMPAIGNS,
  DISTINCT_EVENT: SUBTYPE_DISTINCT_EVENTS,
  QUESTABLE_RAINBOW_ROAD: SUBTYPE_QUESTABLE_RAINBOW_ROAD,
} = CARD_SUBTYPES
