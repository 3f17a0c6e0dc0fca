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
import { mediaPost } from './kinds/looks'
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
  /** How wide a picture can get. */
  maxWidth?: number
  onLoad?(): void
  /** Nothing follows the card on its page. */
  isLast?: boolean
  /** What the kind shows as its media. */
  media?: MediaItem
}

/** All that is special about a kind of card; what the server knows of it too stands in `cardFacts`. */
export interface CardKind {
  icon?: ComponentType<IconProps>
  /** Its name among the texts for card types, where that isn't the type. */
  label?: string
  /** People may post it everywhere; other kinds only where the deployment offers them. */
  isAllowedByDefault?: boolean

  /** Shows the card's own content. */
  body: ComponentType<CardBodyProps>
  /** The picture, link, file or film alone. */
  media?: MediaItem
  /** The body calls `onLoad` itself, when its picture is there. */
  reportsLoading?: boolean

  hidesAuthor?: boolean
  /** Its body has no line that says who wrote it, and when. */
  hasNoAuthorLine?: boolean
  hasNoVotes?: boolean
  hasNoEngagement?: boolean
  isEngagementForEditors?: boolean
  isMenuForEditors?: boolean
  /** Has no white card around it. */
  hasNoFrame?: boolean
  /** Looks in a list as it does elsewhere. */
  isNeverListRow?: boolean
  /** Its title can be left out. */
  hasOptionalTitle?: boolean
  canHoldChapters?: boolean
  /** The menu's dots then lie on a picture. */
  startsWithPicture?(card: ContentCard, surroundings: { displaySocialHeader: boolean }): boolean

  /** Makes a card that takes more than a text and an attachment. */
  createForm?: CreateForm
  /** Changes a card that is no usual post, by `useCardValues` and `useCardEdit`. */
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

  // These look like any post with something to look at.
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

/** The server may know a kind that this client doesn't. */
export const getCardKind = ({ type }: { type?: string | null }): CardKind => CARD_KINDS[type as CardType] ?? mediaPost

/** What people may post unless the deployment offers more. */
export const DEFAULT_POST_TYPES: readonly string[] = Object.values(CARD_TYPES).filter((type) => CARD_KINDS[type].isAllowedByDefault)
