import type * as Api from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from './store/collection'

// What the database holds. Members that bear a name of the schema are answered as they stand;
// what depends on the viewer or on other records is computed by the resolvers.

type Kept<Type, Names extends keyof Type> = Partial<Pick<Type, Names>>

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

export interface CardRecord
  extends Stored,
    Kept<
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
      | 'protectionLevel'
      | 'canMembersSuggestEdits'
      | 'vote_settings'
      | 'formSpecificationSettings'
      | 'inheritSurveyAnswers'
    > {
  url: string
  type: string
  /** The card that holds this one. */
  parent: string | null
  /** The library or shelf at the top, the card itself included; it decides quickly what a feed may show. */
  shelf: string | null
  /** The group that a shelf belongs to. */
  group?: string | null
  author: string | null
  aliases?: StoredAlias[]
  tags?: string[]
  library_settings?: Partial<StoredSettings> | null
  /** How many people found the card out of place; from three on it starts hidden. */
  flags?: number
  commentCount?: number
  /** The members that only some kinds of card have, as their own resolvers keep them. */
  extra?: Record<string, unknown>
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
    rankOrder: 'rankOrder',
    published: 'date.publish',
    isTemplate: 'isTemplate',
  },
  [
    ['parent', 'rankOrder'],
    ['parent', 'published'],
    ['shelf', 'published'],
    ['author', 'published'],
  ],
)

export interface UserRecord extends Stored {
  type: Api.UserType
  username?: string | null
  /** In small letters, as it is compared. */
  email?: string | null
  phone?: string | null
  password?: string | null
  /** Tokens issued before this moment no longer hold. */
  sessionsFrom?: number
  accountStatus?: Api.AccountStatus
  isVerified?: boolean
  isUserSuperAdmin?: boolean
  canCreate?: string[]
  profile: Partial<Omit<Api.Profile, '__typename' | 'email' | 'phone' | 'organization' | 'customFields'>> & { organization?: string | null }
  activeGroup?: string | null
  guardian?: string | null
  featureSets?: string[]
  childVerificationCodes?: string[]
  created: number
  /** The members that one domain alone reads. */
  extra?: Record<string, unknown>
}

export const users = new Collection<UserRecord>('users', {
  username: 'username',
  email: 'email',
  phone: 'phone',
  type: 'type',
  name: 'profile.full_name',
  guardian: 'guardian',
})

export interface GroupRecord extends Stored {
  username: string
  subtype?: string | null
  isTemplate?: boolean
  parentGroup?: string | null
  profile: UserRecord['profile']
  settings: Partial<Omit<Api.GroupSettings, '__typename' | 'formSpec'>> & { formSpecUrl?: string | null }
  shelf: string | null
  created: number
  /** Moves with everything that happens in the group. */
  active: number
  extra?: Record<string, unknown>
}

export const groups = new Collection<GroupRecord>('groups', {
  username: 'username',
  shortCode: 'settings.shortCode',
  parentGroup: 'parentGroup',
  name: 'profile.full_name',
  level: 'settings.protectionLevel',
  subtype: 'subtype',
  isTemplate: 'isTemplate',
  active: 'active',
})

export type Standing = 'admin' | 'member' | 'invited' | 'requested' | 'interested' | 'notGoing'

/** One person in one group. */
export interface MembershipRecord extends Stored {
  group: string
  user: string
  standing: Standing
  since: number
  lastActive?: number
  hasUnreadDashboard?: boolean
  message?: string | null
}

export const memberships = new Collection<MembershipRecord>(
  'memberships',
  { group: 'group', user: 'user', standing: 'standing', since: 'since' },
  [
    ['group', 'standing', 'since'],
    ['user', 'standing'],
  ],
)

/** The `_id` of a record that ties two others together, so that it is found without a search. */
export const pair = (one: string, other: string) => `${one}:${other}`

/** A role that somebody holds at a card and everything below it. */
export interface CardRoleRecord extends Stored {
  card: string
  user: string
  role: Api.Role
  customRoles?: string[]
}

export const cardRoles = new Collection<CardRoleRecord>('cardRoles', { card: 'card', user: 'user' })

/** What a resolver of each type is handed; types without an entry take whatever their parent gave. */
export interface Sources {
  Query: undefined
  Mutation: undefined
  Subscription: undefined
  ContentCard: CardRecord
  User: UserRecord
  Group: GroupRecord
}
