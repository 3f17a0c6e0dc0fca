import type { ComponentType } from 'react'
import { PostboxBody } from '../feed/screens'
import { lazyScreen } from '../generic/lazyScreen'
import { MetaChannelCardBody } from '../group/screens'
import { PledgeItemsList } from '../pledge/screens'
import { MobilizationBody } from '../posting/screens'
import { SurveyResultsCard } from '../quest/screens'
import { VoteOrSkipItem } from '../voting/screens'
import { MediaCardSource } from './bodies/MediaCardSource'
import { MediaPost } from './bodies/MediaPost'
import { hasText } from './cardText'
import {
  CARD_BLOG,
  CARD_COURSE,
  CARD_CREATION,
  CARD_CUSTOM_FIELDS_SUMMARY,
  CARD_DYNAMIC,
  CARD_EVENT,
  CARD_GROUP,
  CARD_HEADER,
  CARD_IMAGE,
  CARD_IMAGE_SQUARE,
  CARD_LINK_TILE,
  CARD_MAP,
  CARD_META_CHANNEL,
  CARD_MOBILIZATION,
  CARD_MOBILIZE,
  CARD_PLEDGE,
  CARD_POSTBOX,
  CARD_RAINBOW_ROAD,
  CARD_STORY,
  CARD_SURVEY,
  CARD_TEXT,
  CARD_VIDEO,
  CARD_VOTE_GALLERY,
} from './cardTypes'
import type { ChapterSettings, ContentCard } from './contentCard'

export interface CardBodyProps {
  card: ContentCard
  chapterSettings?: ChapterSettings | null
  /** Whether the author is shown. */
  displaySocialHeader: boolean
  /** How wide a picture can get. */
  maxWidth?: number
  onLoad?(): void
}

interface Surroundings {
  displaySocialHeader: boolean
  /** A line above the card says where it lives. */
  hasHeader: boolean
}

/** What is special about a kind of card. */
export interface CardKind {
  /** Shows the card's own content. */
  body: ComponentType<CardBodyProps>
  /** The body calls `onLoad` itself, when its picture is there. */
  reportsLoading?: boolean
  hidesAuthor?: boolean
  hasNoVotes?: boolean
  hasNoEngagement?: boolean
  isMenuForEditors?: boolean
  /** Has no white card around it. */
  isBare?: boolean
  /** The menu's dots then lie on a picture. */
  startsWithPicture?(card: ContentCard, surroundings: Surroundings): boolean
}

/** Speaks for itself, not for its author. */
const notice = { hidesAuthor: true, isMenuForEditors: true }
const isPicture = { startsWithPicture: () => true }
const lesson: CardKind = {
  ...notice,
  ...isPicture,
  hasNoEngagement: true,
  hasNoVotes: true,
  body: lazyScreen(() => import('./bodies/LearningItem')),
}
const campaign = { ...notice, hasNoEngagement: true, hasNoVotes: true }
const arrangement = { ...notice, hasNoEngagement: true, isBare: true }

const CARD_KINDS: Record<string, CardKind> = {
  [CARD_TEXT]: { body: MediaCardSource, reportsLoading: true },
  [CARD_RAINBOW_ROAD]: lesson,
  [CARD_SURVEY]: lesson,
  [CARD_COURSE]: lesson,
  [CARD_CREATION]: lesson,
  [CARD_PLEDGE]: { ...campaign, body: PledgeItemsList },
  [CARD_MOBILIZE]: { ...campaign, body: MobilizationBody },
  [CARD_MOBILIZATION]: { ...campaign, body: MobilizationBody },
  [CARD_DYNAMIC]: { isMenuForEditors: true, body: lazyScreen(() => import('./bodies/DynamicCard')) },
  [CARD_STORY]: { body: lazyScreen(() => import('./bodies/StoryCard')) },
  [CARD_META_CHANNEL]: { ...arrangement, body: MetaChannelCardBody },
  [CARD_POSTBOX]: { ...arrangement, body: PostboxBody },
  [CARD_CUSTOM_FIELDS_SUMMARY]: { hidesAuthor: true, hasNoEngagement: true, hasNoVotes: true, body: SurveyResultsCard },
  [CARD_LINK_TILE]: { ...notice, ...isPicture, hasNoEngagement: true, body: lazyScreen(() => import('./bodies/TileItem')) },
  [CARD_VOTE_GALLERY]: { ...notice, body: VoteOrSkipItem },
  [CARD_HEADER]: { ...notice, isBare: true, body: ({ card }) => <h2 className="qx-header-card">{card.title}</h2> },
  [CARD_MAP]: { body: lazyScreen(() => import('./bodies/MapCardBody')) },
  [CARD_BLOG]: { ...isPicture, body: lazyScreen(() => import('./bodies/BlogItem')) },
  [CARD_EVENT]: { ...notice, ...isPicture, hasNoVotes: true, body: lazyScreen(() => import('./bodies/EventItem')) },
  [CARD_GROUP]: { ...notice, ...isPicture, hasNoVotes: true, body: lazyScreen(() => import('./bodies/EventGroupItem')) },
}

const PICTURES: readonly (string | null | undefined)[] = [CARD_IMAGE, CARD_IMAGE_SQUARE, CARD_VIDEO]

/** Pictures, links, documents, and every kind without a body of its own. */
const MEDIA: CardKind = {
  body: MediaPost,
  reportsLoading: true,
  startsWithPicture: (card, { displaySocialHeader, hasHeader }) =>
    !hasHeader && !hasText(card) && (PICTURES.includes(card.type) || !displaySocialHeader),
}

export const getCardKind = ({ type }: Pick<ContentCard, 'type'>): CardKind => CARD_KINDS[type ?? ''] ?? MEDIA
