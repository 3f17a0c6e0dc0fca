import type * as Api from 'qv-core/graphql/generated/schemaTypes'
import { nameKey } from 'qv-core/rules/searchText'
import { Collection, type Stored } from './collection'

// What the database holds. Members that bear a name of the schema are answered as they stand;
// what depends on the viewer or on other records is computed by the resolvers.

type StoredFields<Type, Names extends keyof Type> = Partial<Pick<Type, Names>>

type StoredSettings = Omit<Api.LibrarySettings, '__typename' | 'userCanPost' | 'tagAggregation' | 'cardAggregation'> & {
  tagAggregation?: string[] | null
  cardAggregation?: string[] | null
}

export interface StoredAlias {
  /** The address of a card, the `_id` of a person, group or thread, or an outside address, as `type` says. */
  url?: string | null
  type?: string | null
  title?: string | null
  color?: string | null
  thumb?: string | null
  icon?: string | null
}

/** Answers to the questions of a card (`parent`) or a group (`parentGroup`). */
export interface StoredAnswers {
  manager: Api.CustomFieldManager
  parent: string | null
  parentGroup: string | null
  values: Api.CustomFieldValue[]
}

export interface CardRecord
  extends Stored,
    StoredFields<
      Api.ContentCard,
      | 'vs'
      | 'shortCode'
      | 'subtype'
      | 'isTemplate'
      | 'isArchived'
      | 'title'
      | 'shortTitle'
      | 'showTitle'
      | 'body'
      | 'description'
      | 'prompt'
      | 'label'
      | 'links'
      | 'media'
      | 'whitelabelVerbage'
      | 'date'
      | 'rankOrder'
      | 'sendNotifications'
      | 'verticalScrolling'
      | 'canMembersSuggestEdits'
      | 'vote_settings'
      | 'ratings_rank'
      | 'ratings_sentiment_score'
      | 'ratings_quality_score'
      | 'ratings_relevance_score'
      | 'formSpecificationSettings'
      | 'inheritSurveyAnswers'
      | 'surveyQuestions'
      | 'courseItems'
    > {
  url: string
  type: string
  /** The card that holds this one. */
  parent: string | null
  /** The shelf that it lies on, or else the topmost card, the card itself included; it decides quickly what a feed may show. */
  shelf: string | null
  /** The group that a shelf belongs to. */
  group?: string | null
  /** A person, or a group that speaks for itself. */
  author: string | null
  /** It was written without its author's name, and stays so wherever it goes. Only he takes that back. */
  isAnonymous?: boolean
  /** The conversation in which a file was sent; only who takes part sees it. */
  thread?: string
  /** This is what a viewer learns who may not see the card. Never stored. */
  withheld?: true
  aliases?: StoredAlias[]
  library_settings?: Partial<StoredSettings> | null
  /** How many people found the card out of place; from three on it starts hidden. */
  flags?: number
  commentCount?: number
  customFields?: StoredAnswers[] | null
  eventOverviewDetails?: StoredSession | null
  eventSettings?: StoredSession | null
  timeAndPlaceSettings?: StoredSession[] | null
  meta?: { research?: Api.ResearchMeta | null } | null
  pledgeItems?: { _id: string; pledgeKeys: Api.PledgeKey[] } | null
  // As they were sent, with the addresses of other cards.
  postingSettings?: Api.PostingSettingsInput | null
  mobilizationSettings?: Api.MobilizationSettingsInput | null
  creationItems?: Api.CreationItemsInput | null
  rainbowRoadSettings?: Api.RainbowRoadSettingsInput | null
  nodes?: Api.RainbowRoadNodeInput[] | null
  platformSettings?: Api.PlatformSettingsInput | null
}

export const cards = new Collection<CardRecord>(
  'cards',
  {
    url: 'url',
    shortCode: 'shortCode',
    type: 'type',
    subtype: 'subtype',
    parent: 'parent',
    shelf: 'shelf',
    group: 'group',
    author: 'author',
    title: ({ title }) => nameKey(title) ?? '',
    rankOrder: ({ rankOrder }) => rankOrder ?? 0,
    rank: ({ ratings_rank }) => ratings_rank ?? 0,
    published: ({ date }) => date?.publish ?? '',
    isTemplate: ({ isTemplate }) => isTemplate === true,
    isArchived: ({ isArchived }) => isArchived === true,
    /** Also in a closed group everybody can read the card, and what it contains. */
    isPublic: ({ library_settings }) => (library_settings?.protectionLevel === 'public' ? true : null),
  },
  [
    ['parent', 'rankOrder', 'published'],
    ['parent', 'published'],
    ['parent', 'title'],
    ['parent', 'rank', 'published'],
    ['shelf', 'published'],
    ['author', 'published'],
    // All that a feed asks of a card, so that it reads none that it won't show.
    ['published', '_id', 'shelf', 'type', 'parent', 'author', 'isArchived'],
    // The same for whoever looks for a title.
    ['title', 'published', '_id', 'type', 'isArchived'],
    ['type', 'title', 'published', '_id', 'isArchived'],
  ],
  'published',
)

/** What a person or a group tells about itself, without what others count and compare. */
export type StoredProfile = StoredFields<
  Api.Profile,
  | 'full_name'
  | 'first_name'
  | 'last_name'
  | 'nickname'
  | 'short_bio'
  | 'full_bio'
  | 'picture'
  | 'coverPhoto'
  | 'birthday'
  | 'language'
  | 'website'
  | 'facebookProfile'
  | 'instagramProfile'
  | 'twitterProfile'
  | 'linkedInProfile'
  | 'country'
  | 'city'
  | 'location'
  | 'protectionLevel'
  | 'newsfeedFilter'
  | 'userEvent'
  | 'simple'
  | 'avatar'
> & {
  /** The `_id` of an organization. */
  organization?: string | null
  customFields?: StoredAnswers[] | null
}

export interface UserRecord extends Stored {
  type: Api.UserType
  username?: string | null
  /** In small letters, as it is compared. */
  email?: string | null
  /** The address that will take its place once it is confirmed. */
  newEmail?: string | null
  /** "+" and digits. */
  phone?: string | null
  password?: string | null
  /** Logins from before this moment no longer hold. */
  sessionsFrom?: number
  accountStatus?: Api.AccountStatus
  /** Who deactivated the account: only the person himself can take that back. */
  closedBy?: string | null
  isVerified?: boolean
  isAnonymous?: boolean
  isUserSuperAdmin?: boolean
  canCreate?: string[]
  profile: StoredProfile
  activeGroup?: string | null
  /** The host of the town's on which he logged in the last time, unless it is the main one. Letters lead him there. */
  site?: string | null
  /** The url of the library that the person signed up with. */
  library?: string | null
  /** Whose link brought the person here. */
  affiliateCode?: string | null
  sideMenu?: { quickLinks: { tags: string[]; aliases: StoredAlias[] }[] }
  guardian?: string | null
  /** The guardian's code with which a child signed up. */
  guardianCode?: string | null
  featureSets?: string[]
  created: number
}

/** Whoever closed his own account can come back; one that others closed stays closed, and what he wrote leaves the lists. */
export const isSuspended = ({ _id, accountStatus, closedBy }: UserRecord) => accountStatus === 'inactive' && closedBy !== _id

/**
 * Plays in the quest edition without being grown up: a child, or a guest who may be one. Other guests came by the link to a
 * conversation, and have no hero.
 */
export const isHero = (person: UserRecord | undefined) =>
  person?.type === 'child' || (person?.type === 'ephemeral' && Boolean(person.profile.simple))

export const users = new Collection<UserRecord>(
  'users',
  {
    username: ({ username }) => username?.toLowerCase(),
    email: 'email',
    phone: 'phone',
    type: 'type',
    isUserSuperAdmin: 'isUserSuperAdmin',
    name: ({ profile }) => nameKey(profile.full_name),
    organization: 'profile.organization',
    guardian: 'guardian',
    guardianCode: 'guardianCode',
    created: 'created',
    accountStatus: 'accountStatus',
    isShut: isSuspended,
    isHero,
    mayBeHidden: ({ type, accountStatus }) => /child|ephemeral/.test(type) || accountStatus === 'inactive',
  },
  // Whoever lists many people asks of each whether he is one of these, and of these alone what they are.
  [['mayBeHidden', '_id', 'isHero', 'accountStatus']],
)

/** When and where an event, or one session of it, takes place. */
export type StoredSession = Omit<Api.TimeAndPlaceSettings, '__typename' | 'speakerSettings'> & {
  speakerSettings?: { aliases?: StoredAlias[] } | null
}

export interface GroupRecord extends Stored, StoredFields<Api.Group, 'subtype' | 'isTemplate' | 'whitelabelVerbage'> {
  username: string
  parentGroup?: string | null
  fromTemplate?: string | null
  profile: StoredProfile
  settings: Partial<Omit<Api.GroupSettings, '__typename' | 'formSpec'>> & { formSpecUrl?: string | null }
  eventOverviewDetails?: StoredSession | null
  timeAndPlaceSettings?: StoredSession[] | null
  shelf: string | null
  /** The code that it had when everybody could come in, and read it. */
  openCode?: string | null
  /** The code at the time when a member was last removed. They still know it. */
  compromisedCode?: string | null
  created: number
  /** Moves with everything that happens in the group. */
  active: number
}

export const groups = new Collection<GroupRecord>(
  'groups',
  {
    username: ({ username }) => username.toLowerCase(),
    shortCode: 'settings.shortCode',
    parentGroup: 'parentGroup',
    name: ({ profile }) => nameKey(profile.full_name),
    level: 'settings.protectionLevel',
    subtype: 'subtype',
    isTemplate: 'isTemplate',
    shelf: 'shelf',
    created: 'created',
    active: 'active',
  },
  [['level', '_id', 'shelf']],
)

export type Standing = 'admin' | 'member' | 'invited' | 'requested' | 'interested' | 'notGoing'

/** One person in one group. */
export interface MembershipRecord extends Stored {
  group: string
  user: string
  standing: Standing
  /** What the person may become without asking, since an administrator invited him; an answer to an event leaves it. */
  invitedAs?: 'admin' | 'member' | null
  /** Came by himself while everybody could, or by somebody else's ticket: nobody has let him in. */
  walkedIn?: boolean
  since: number
  lastActive?: number
  hasUnreadDashboard?: boolean
  message?: string | null
}

export const memberships = new Collection<MembershipRecord>(
  'memberships',
  { group: 'group', user: 'user', standing: 'standing', since: 'since', walkedIn: 'walkedIn' },
  [
    ['group', 'standing', 'since'],
    ['group', 'standing', 'user', 'walkedIn'],
    ['user', 'standing'],
  ],
)

/** The `_id` of a record that ties two others together, so that it is found without a search. */
export const pairId = (one: string, other: string) => `${one}:${other}`

/** The url of the chapter in which a person posts for everybody who follows him. */
export const feedUrl = (person: string | null) => `feed-${person}`

/** The url of the library with what channels can begin with. */
export const TEMPLATES_URL = 'templates'

/** A role that somebody holds at a card and everything below it. */
export interface CardRoleRecord extends Stored {
  card: string
  user: string
  role: Api.Role
  customRoles?: string[]
}

export const cardRoles = new Collection<CardRoleRecord>('cardRoles', { card: 'card', user: 'user' })

/** Somebody's wish for a posting's place. */
export interface ApplicationRecord extends Stored {
  posting: string
  user: string
  status: Api.ApplicationStatus
  createdAt: string
  data: StoredAnswers | null
}

export const applications = new Collection<ApplicationRecord>('applications', {
  posting: 'posting',
  user: 'user',
  status: 'status',
  createdAt: 'createdAt',
})

/** Its id doesn't say whose it is: everybody who sees a posting counts its applications. */
export const applicationOf = (person: { _id: string } | undefined, posting: CardRecord) =>
  person && applications.first({ posting: posting._id, user: person._id })
