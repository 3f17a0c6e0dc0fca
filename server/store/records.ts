import type * as Api from 'qv-core/graphql/generated/schemaTypes'
import { nameKey } from 'qv-core/rules/searchText'
import { Collection, type Stored } from './collection'

// Fields with the name of a schema field are returned as stored. Resolvers compute what depends on the viewer or on other records.

type StoredFields<Type, Names extends keyof Type> = Partial<Pick<Type, Names>>

type StoredSettings = Omit<Api.LibrarySettings, '__typename' | 'userCanPost' | 'tagAggregation' | 'cardAggregation'> & {
  tagAggregation?: string[] | null
  cardAggregation?: string[] | null
}

export interface StoredAlias {
  /** Depending on `type`: a card's `url`, the `_id` of a person, group or thread, or the URL of another site. */
  url?: string | null
  type?: string | null
  title?: string | null
  color?: string | null
  thumb?: string | null
  icon?: string | null
}

/** A person's answers to the questions of a card (`parent`) or a group (`parentGroup`). */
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
  /** The card's slug: "spring-cleaning" in "/c/spring-cleaning". Clients and other cards refer to the card by it. */
  url: string
  type: string
  /** Id of the card that contains this one. */
  parent: string | null
  /**
   * The shelf that contains the card. If there is none, the topmost card above it, or the card itself. Feeds use it to check permissions
   * quickly.
   */
  shelf: string | null
  /** Id of the group that owns this shelf. */
  group?: string | null
  /** Id of a person, or of a group that posts under its own name. */
  author: string | null
  /** Posted anonymously, and stays so wherever it is moved. Only the author can change that. */
  isAnonymous?: boolean
  /** The conversation in which this file was sent. Only its participants can see the card. */
  thread?: string
  /** Marks the preview for viewers who may not see the whole card. Never stored. */
  withheld?: true
  aliases?: StoredAlias[]
  library_settings?: Partial<StoredSettings> | null
  /** Number of reports that count, since an admin last dismissed them. See `card/reports.ts`. */
  flags?: number
  commentCount?: number
  customFields?: StoredAnswers[] | null
  eventOverviewDetails?: StoredSession | null
  eventSettings?: StoredSession | null
  timeAndPlaceSettings?: StoredSession[] | null
  meta?: { research?: Api.ResearchMeta | null } | null
  pledgeItems?: { _id: string; pledgeKeys: Api.PledgeKey[] } | null
  // The fields below are stored as they were sent. They refer to other cards by `url`.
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
    /** A public card in a closed group can be read by everybody, with everything in it. */
    isPublic: ({ library_settings }) => (library_settings?.protectionLevel === 'public' ? true : null),
  },
  [
    ['parent', 'rankOrder', 'published'],
    ['parent', 'published'],
    ['parent', 'title'],
    ['parent', 'rank', 'published'],
    ['shelf', 'published'],
    ['author', 'published'],
    // All columns by which feeds filter, so that they only load the cards that they show.
    ['published', '_id', 'shelf', 'type', 'parent', 'author', 'isArchived'],
    // The same for searches by title.
    ['title', 'published', '_id', 'type', 'isArchived'],
    ['type', 'title', 'published', '_id', 'isArchived'],
  ],
  'published',
)

/** The profile of a person or a group, without computed fields. */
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
  /** Id of an organization. */
  organization?: string | null
  customFields?: StoredAnswers[] | null
}

export interface UserRecord extends Stored {
  type: Api.UserType
  username?: string | null
  /** In lower case. */
  email?: string | null
  /** Replaces `email` once it is confirmed. */
  newEmail?: string | null
  /** The session in which `newEmail` was requested. */
  newEmailSession?: string
  /** "+" and digits. */
  phone?: string | null
  /** When the phone number was added (in ms), unless the account was created with it. */
  phoneAdded?: number | null
  password?: string | null
  /**
   * Allows one change of how the user logs in, to the client that knows `proof`. Set after they have entered their password.
   */
  identityCheck?: { proof: string; at: number } | null
  /** Sessions from before this time (in ms) are invalid. */
  sessionsFrom?: number
  accountStatus?: Api.AccountStatus
  /** Id of the person who deactivated the account. If it wasn't the owner, the owner can't reactivate it. */
  closedBy?: string | null
  isVerified?: boolean
  isAnonymous?: boolean
  isUserSuperAdmin?: boolean
  canCreate?: string[]
  profile: StoredProfile
  activeGroup?: string | null
  /** The host on which the person last logged in, unless it is the main one. Links in emails lead there. */
  site?: string | null
  /** The `url` of the library with which the person signed up. */
  library?: string | null
  /** From the affiliate link with which the person came. */
  affiliateCode?: string | null
  sideMenu?: { quickLinks: { tags: string[]; aliases: StoredAlias[] }[] }
  guardian?: string | null
  /** The guardian's code with which a child signed up. */
  guardianCode?: string | null
  featureSets?: string[]
  created: number
}

/** Deactivated by somebody else. The owner can't reactivate the account, and its posts are left out of all lists. */
export const isSuspended = ({ _id, accountStatus, closedBy }: UserRecord) => accountStatus === 'inactive' && closedBy !== _id

/**
 * A child, or a guest of the quest edition, who may be one. Guests who joined a conversation by its link don't count. They have no `simple`
 * profile.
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
  // Long lists of people check this first, because few accounts can be hidden.
  [['mayBeHidden', '_id', 'isHero', 'accountStatus']],
)

/** When and where an event, or one of its sessions, takes place. */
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
  /** The invite code from when the group was open and everybody could read it. */
  openCode?: string | null
  /** The invite codes that a removed member may know: all former ones, and the current one since the latest removal. */
  compromisedCodes?: string[]
  created: number
  /** Time of the latest activity in the group, in ms. */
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

export interface MembershipRecord extends Stored {
  group: string
  user: string
  standing: Standing
  /**
   * The role that the person can take without approval: an admin has invited them, or they were a member of the event until they answered
   * "interested" or "not going".
   */
  invitedAs?: 'admin' | 'member' | null
  invitedBy?: string
  /** Joined without approval, see `admission`. */
  walkedIn?: boolean
  since: number
  lastActive?: number
  hasUnreadDashboard?: boolean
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

/** The `_id` of a record that connects two others, so that it can be looked up directly. */
export const pairId = (one: string, other: string) => `${one}:${other}`

/** The `url` of the chapter that is a person's personal feed. */
export const feedUrl = (person: string | null) => `feed-${person}`

/** The `url` of the library with templates for channels. */
export const TEMPLATES_URL = 'templates'

/** A person's role on a card and everything below it. */
export interface CardRoleRecord extends Stored {
  card: string
  user: string
  role: Api.Role
  customRoles?: string[]
  givenBy?: string
}

export const cardRoles = new Collection<CardRoleRecord>('cardRoles', { card: 'card', user: 'user', givenBy: 'givenBy' })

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

/** The `_id` isn't a `pairId`, because everybody can see the ids of the applications, but not who applied. */
export const applicationOf = (person: { _id: string } | undefined, posting: CardRecord) =>
  person && applications.first({ posting: posting._id, user: person._id })
