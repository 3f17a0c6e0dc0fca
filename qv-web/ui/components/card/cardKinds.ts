import type { CardPostType } from 'qv-core/graphql/generated/schemaTypes'
import type { ComponentType } from 'react'
import type { IconProps } from '../../dsc/icons/Icon'
import type { CreateForm } from '../composer/forms/newPostFormProps'
import type { MediaItem } from './bodies/MediaCardBody'
import { CARD_TYPES, type CARD_VOLUNTEER } from './cardTypes'
import type { ChapterSettings, ContentCard } from './contentCard'
import { blog } from './kinds/blog'
import { book } from './kinds/book'
import { chapter } from './kinds/chapter'
import { course } from './kinds/course'
import { creation } from './kinds/creation'
import { customFieldsSummary } from './kinds/customFieldsSummary'
import { document } from './kinds/document'
import { dynamic } from './kinds/dynamic'
import { embed } from './kinds/embed'
import { event } from './kinds/event'
import { group } from './kinds/group'
import { header } from './kinds/header'
import { image } from './kinds/image'
import { imageFull } from './kinds/imageFull'
import { imageSquare } from './kinds/imageSquare'
import { library } from './kinds/library'
import { link } from './kinds/link'
import { linkTile } from './kinds/linkTile'
import { map } from './kinds/map'
import { metaChannel } from './kinds/metaChannel'
import { mobilization } from './kinds/mobilization'
import { mobilize } from './kinds/mobilize'
import { pledge } from './kinds/pledge'
import { position } from './kinds/position'
import { postbox } from './kinds/postbox'
import { quote } from './kinds/quote'
import { rainbowRoad } from './kinds/rainbowRoad'
import { research } from './kinds/research'
import { mediaPost } from './kinds/sharedKinds'
import { shelf } from './kinds/shelf'
import { story } from './kinds/story'
import { survey } from './kinds/survey'
import { text } from './kinds/text'
import { video } from './kinds/video'
import { volunteer } from './kinds/volunteer'
import { voteGallery } from './kinds/voteGallery'

export interface CardBodyProps {
  card: ContentCard
  chapterSettings?: ChapterSettings | null
  /** Whether the author is shown. */
  displaySocialHeader: boolean
  /** Maximum width of pictures, in px. */
  maxWidth?: number
  onLoad?(): void
  /** The card is the last thing on its page. */
  isLast?: boolean
  /** How the type shows its media. */
  media?: MediaItem
}

/** Everything that differs between types of cards on the client. What the server needs to know too is in `cardFacts`. */
export interface CardKind {
  icon?: ComponentType<IconProps>
  /** Key of its label, if that isn't the type itself. */
  label?: string
  /** Can be posted in every deployment. Other types need to be enabled by the deployment. */
  isAllowedByDefault?: boolean

  body: ComponentType<CardBodyProps>
  /** The picture, link, file or video. It is also shown without the rest of the body, for example on a leaderboard. */
  media?: MediaItem
  /** The body calls `onLoad` itself once its picture has loaded. */
  reportsLoading?: boolean

  hidesAuthor?: boolean
  /** The body doesn't show the author and the date. */
  hasNoAuthorLine?: boolean
  hasNoVotes?: boolean
  hasNoEngagement?: boolean
  isEngagementForEditors?: boolean
  isMenuForEditors?: boolean
  /** Shown without the white frame. */
  hasNoFrame?: boolean
  /** Looks the same in list view. */
  isNeverListRow?: boolean
  hasOptionalTitle?: boolean
  canHoldChapters?: boolean
  /** If true, the menu button is shown on top of the picture. */
  startsWithPicture?(card: ContentCard, context: { displaySocialHeader: boolean }): boolean

  /** The form to create a card that needs more than a text and an attachment. */
  createForm?: CreateForm
  /** The form to edit a card that isn't an ordinary post. It uses `useCardValues` and `useCardEdit`. */
  editForm?: ComponentType
}

type CardType = CardPostType | (typeof CARD_TYPES)[keyof typeof CARD_TYPES] | typeof CARD_VOLUNTEER

const CARD_KINDS: Record<CardType, CardKind> = {
  blog,
  book,
  chapter,
  course,
  creation,
  custom_fields_summary: customFieldsSummary,
  document,
  dynamic,
  embed,
  event,
  group,
  header,
  image,
  image_full: imageFull,
  image_square: imageSquare,
  library,
  link,
  linktile: linkTile,
  map,
  metachannel: metaChannel,
  mobilization,
  mobilize,
  pledge,
  position,
  postbox,
  quote,
  rainbow_road: rainbowRoad,
  research,
  shelf,
  story,
  survey,
  text,
  video,
  volunteer,
  votegallery: voteGallery,

  // These look like ordinary media posts.
  audio: mediaPost,
  channel: mediaPost,
  collection: mediaPost,
  formspec: mediaPost,
  platform: mediaPost,
  posting: mediaPost,
  profile: mediaPost,
  summary: mediaPost,
  task: mediaPost,
}

/** The server may send types that an older client doesn't know; they are shown as media posts. */
export const getCardKind = ({ type }: { type?: string | null }): CardKind => CARD_KINDS[type as CardType] ?? mediaPost

/** The types that can be posted in every deployment. */
export const DEFAULT_POST_TYPES: readonly string[] = Object.values(CARD_TYPES).filter((type) => CARD_KINDS[type].isAllowedByDefault)
