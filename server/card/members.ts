import type { AttachedLibraryInput, ContentCardInput, ContentCardUpdateInput } from 'qv-core/graphql/generated/schemaTypes'
import type { CardRecord } from '../records'
import { namesIn } from '../rights'

// Who decides what can be sent for a card. The compiler names every member of the schema that stands nowhere here.

export type CardInput = ContentCardInput & ContentCardUpdateInput
type Member = keyof (CardInput & AttachedLibraryInput)

/**
 * The `writer` decides what a card says, and whoever looks after its `place` how it is shown and to whom (`arrangesCard`).
 * What is `shared` the writer decides as far as the place lets him (`ownSettings`); what is `checked` has a rule of its own.
 */
type Decider = 'writer' | 'place' | 'shared' | 'checked'

type Deciders<Names extends PropertyKey = Member> = { [Name in Names & Member]?: Decider }

/** Stored with the card, under the same name; people find the card by it. */
const TEXTS = {
  description: 'writer',
  body: 'writer',
} as const satisfies Deciders<keyof CardRecord>

/** Stored with the card, under the same name. */
const OF_CARD = {
  ...TEXTS,
  title: 'writer',
  shortTitle: 'writer',
  subtype: 'writer',
  prompt: 'writer',
  inheritSurveyAnswers: 'writer',
  creationItems: 'writer',
  nodes: 'writer',

  showTitle: 'place',
  isTemplate: 'place',
  verticalScrolling: 'place',
  sendNotifications: 'place',
  canMembersSuggestEdits: 'place',
  formSpecificationSettings: 'place',
} as const satisfies Deciders<keyof CardRecord>

/** Stored in the card's settings, under the same name. */
const OF_SETTINGS = {
  // Of a place, whether its posts bear names; a post keeps its own word on that elsewhere (`author.ts`).
  displaySocialHeaders: 'shared',
  displayInNewsfeed: 'shared',
  defaultViewType: 'shared',

  viewTypes: 'place',
  filterTypes: 'place',
  defaultFilter: 'place',
  displayReference: 'place',
  showCreateChildren: 'place',
  showResourceHeader: 'place',
  allowLabels: 'place',
  engagementTypes: 'place',
  postTypes: 'place',
  allowPostbox: 'place',
  postboxRoleWhiteList: 'place',
  protectionLevel: 'place',
  accessRoleWhitelist: 'place',
  customRoles: 'place',
  cardAggregation: 'place',
  tagAggregation: 'place',
  memberStyle: 'place',
  autoFollowCards: 'place',
  autoFollowUsers: 'place',
  initialSubscriptions: 'place',
  recommendations: 'place',
  sidebarMenu: 'place',
  dashboardMenu: 'place',
  dashboardContentItems: 'place',
} as const satisfies Deciders<keyof NonNullable<CardRecord['library_settings']>>

/** Stored in another form, which `changesFrom` gives it. */
const REWORKED = {
  link: 'writer',
  linkTitle: 'writer',
  openInModal: 'writer',
  mediaThumb: 'writer',
  mediaIcon: 'writer',
  aliases: 'writer',
  meta: 'writer',
  customFields: 'writer',
  surveyQuestions: 'writer',
  courseItems: 'writer',
  rainbowRoadSettings: 'writer',
  eventOverviewDetails: 'writer',
  eventSettings: 'writer',
  timeAndPlaceSettings: 'writer',
  pledgeItems: 'writer',
  postingSettings: 'writer',
  mobilizationSettings: 'writer',

  mediaFavicon: 'place',
  mediaWebclip: 'place',
  mediaLogoLight: 'place',
  mediaLogoDark: 'place',
  labelText: 'place',
  removeLabel: 'place',
  hideDate: 'place',
  rankOrder: 'place',
  voteTypes: 'place',
  customSignupFields: 'place',
} as const satisfies Deciders

/** Names the card, its kind, its place or its author, or asks for something else than a change of what it holds. */
const OF_REQUEST = {
  cardID: 'checked',
  cardUrl: 'checked',
  parentUrl: 'checked',
  distinctChannelDestination: 'checked',
  url: 'checked',
  type: 'checked',
  authorID: 'checked',
  deleteCard: 'checked',

  shortCode: 'place',
  pinned: 'place',
} as const satisfies Deciders

/** Every member that can be sent for a card. */
export const DECIDERS = { ...OF_CARD, ...OF_SETTINGS, ...REWORKED, ...OF_REQUEST } satisfies Record<Member, Decider>

export const CARD_TEXTS = namesIn(TEXTS)
export const CARD_MEMBERS = namesIn(OF_CARD)
export const SETTINGS_MEMBERS = namesIn(OF_SETTINGS)
export const WRITERS_MEMBERS = namesIn(DECIDERS).filter((name) => DECIDERS[name] === 'writer')

export type SharedMember = {
  [Name in keyof typeof DECIDERS]: (typeof DECIDERS)[Name] extends 'shared' ? Name : never
}[keyof typeof DECIDERS]
