import type { AttachedLibraryInput, ContentCardInput, ContentCardUpdateInput } from 'qv-core/graphql/generated/schemaTypes'
import { keysOf } from '../permissions'
import type { CardRecord } from '../store/records'

// Who may set which input field of a card. The compiler reports any field of the schema that is missing here.

export type CardInput = ContentCardInput & ContentCardUpdateInput
type InputField = keyof (CardInput & AttachedLibraryInput)

/**
 * `writer`: content, set by whoever edits the card. `manager`: how the card is shown and to whom, set by admins of its container
 * (`canManageCard`). `shared`: set by the writer as far as the container allows (`ownSettings`). `checked`: has a rule of its own.
 */
type EditPermission = 'writer' | 'manager' | 'shared' | 'checked'

type EditPermissions<Names extends PropertyKey = InputField> = { [Name in Names & InputField]?: EditPermission }

/** Stored in the card under the same name, and searchable. The title is indexed separately. */
const TEXT_FIELDS = {
  description: 'writer',
  body: 'writer',
} as const satisfies EditPermissions<keyof CardRecord>

/** Stored in the card under the same name. */
const CARD_FIELDS = {
  ...TEXT_FIELDS,
  title: 'writer',
  shortTitle: 'writer',
  subtype: 'writer',
  prompt: 'writer',
  inheritSurveyAnswers: 'writer',
  creationItems: 'writer',
  nodes: 'writer',

  showTitle: 'manager',
  isTemplate: 'manager',
  verticalScrolling: 'manager',
  sendNotifications: 'manager',
  canMembersSuggestEdits: 'manager',
  formSpecificationSettings: 'manager',
} as const satisfies EditPermissions<keyof CardRecord>

/** Stored in the card's settings under the same name. */
const SETTINGS_FIELDS = {
  // Whether a container's posts show names. For a single post see `author.ts`.
  displaySocialHeaders: 'shared',
  displayInNewsfeed: 'shared',
  defaultViewType: 'shared',

  viewTypes: 'manager',
  filterTypes: 'manager',
  defaultFilter: 'manager',
  displayReference: 'manager',
  showCreateChildren: 'manager',
  showResourceHeader: 'manager',
  allowLabels: 'manager',
  engagementTypes: 'manager',
  postTypes: 'manager',
  allowPostbox: 'manager',
  postboxRoleWhiteList: 'manager',
  protectionLevel: 'manager',
  accessRoleWhitelist: 'manager',
  customRoles: 'manager',
  cardAggregation: 'manager',
  tagAggregation: 'manager',
  memberStyle: 'manager',
  autoFollowCards: 'manager',
  autoFollowUsers: 'manager',
  initialSubscriptions: 'manager',
  recommendations: 'manager',
  sidebarMenu: 'manager',
  dashboardMenu: 'manager',
  dashboardContentItems: 'manager',
} as const satisfies EditPermissions<keyof NonNullable<CardRecord['library_settings']>>

/** Converted by `changesFrom` before they are stored. */
const CONVERTED_FIELDS = {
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

  mediaFavicon: 'manager',
  mediaWebclip: 'manager',
  mediaLogoLight: 'manager',
  mediaLogoDark: 'manager',
  labelText: 'manager',
  removeLabel: 'manager',
  hideDate: 'manager',
  rankOrder: 'manager',
  voteTypes: 'manager',
  customSignupFields: 'manager',
} as const satisfies EditPermissions

/** Fields that identify the card, its type, container or author, or that request something other than a change of its content. */
const REQUEST_FIELDS = {
  cardID: 'checked',
  cardUrl: 'checked',
  parentUrl: 'checked',
  distinctChannelDestination: 'checked',
  url: 'checked',
  type: 'checked',
  authorID: 'checked',
  deleteCard: 'checked',

  shortCode: 'manager',
  pinned: 'manager',
} as const satisfies EditPermissions

export const EDIT_PERMISSIONS = { ...CARD_FIELDS, ...SETTINGS_FIELDS, ...CONVERTED_FIELDS, ...REQUEST_FIELDS } satisfies Record<
  InputField,
  EditPermission
>

export const CARD_TEXT_NAMES = keysOf(TEXT_FIELDS)
export const CARD_FIELD_NAMES = keysOf(CARD_FIELDS)
export const SETTINGS_FIELD_NAMES = keysOf(SETTINGS_FIELDS)
export const WRITER_FIELD_NAMES = keysOf(EDIT_PERMISSIONS).filter((name) => EDIT_PERMISSIONS[name] === 'writer')

export type SharedField = {
  [Name in keyof typeof EDIT_PERMISSIONS]: (typeof EDIT_PERMISSIONS)[Name] extends 'shared' ? Name : never
}[keyof typeof EDIT_PERMISSIONS]
