import type { GroupSettings, Profile, TimeAndPlaceSettings } from 'qv-core/graphql/generated/schemaTypes'

// Who can read each field of people and groups. Each audience can also read the fields of all wider audiences. The compiler reports every
// field of the schema that has no entry here.

/** Account fields that everybody can read. The resolvers decide about the others. */
export const PUBLIC_ACCOUNT_FIELDS = ['_id', 'type', 'accountStatus', 'isAnonymous', 'isVerified', 'isUserSuperAdmin'] as const

/** Group fields that everybody with the link can read, even for a secret group. */
export const PUBLIC_GROUP_FIELDS = ['_id', 'username', 'subtype', 'isTemplate', 'whitelabelVerbage'] as const

/** Computed for each viewer. The resolvers decide who can read them. */
type ComputedField =
  'followersCount' | 'connectionsCount' | 'following' | 'isFollowingUser' | 'connectionStatus' | 'loggedInUserConnectionStatus'

/**
 * "acquaintances" are the viewers to whom `personAccess` gives full access. For a profile that isn't private, these are all viewers from
 * whom the person isn't hidden.
 */
export const PROFILE_VISIBILITY = {
  full_name: 'everybody',
  first_name: 'everybody',
  last_name: 'everybody',
  short_bio: 'everybody',
  picture: 'everybody',
  coverPhoto: 'everybody',
  avatar: 'everybody',
  protectionLevel: 'everybody',

  nickname: 'acquaintances',
  full_bio: 'acquaintances',
  language: 'acquaintances',
  website: 'acquaintances',
  facebookProfile: 'acquaintances',
  instagramProfile: 'acquaintances',
  twitterProfile: 'acquaintances',
  linkedInProfile: 'acquaintances',
  country: 'acquaintances',
  city: 'acquaintances',
  location: 'acquaintances',
  organization: 'acquaintances',
  // Contains a hero's name and age. Viewers who aren't acquaintances only get the name.
  simple: 'acquaintances',

  // See `canViewContactDetails`.
  email: 'contacts',
  phone: 'contacts',

  birthday: 'self',
  // See `answersFor`: admins of the group that asked can read all answers, others only those that are profile fields.
  customFields: 'self',
  newsfeedFilter: 'self',
  primaryMembershipId: 'self',
  userEvent: 'self',
} as const satisfies Record<Exclude<keyof Profile, '__typename' | ComputedField>, 'everybody' | 'acquaintances' | 'contacts' | 'self'>

/** Newcomers can find the group, or have its code or an invitation. Insiders can read its posts: in a public group, that is everybody. */
export const SETTINGS_VISIBILITY = {
  protectionLevel: 'everybody',
  memberStyle: 'everybody',
  approvalRequired: 'everybody',
  recommendations: 'everybody',
  enableGroupNewsfeed: 'everybody',
  canMembersSuggestEdits: 'everybody',
  groupChatroom: 'everybody',
  adminChatroom: 'everybody',

  registrationTitle: 'newcomers',
  registrationDescription: 'newcomers',
  registrationActionText: 'newcomers',
  formSpec: 'newcomers',
  customSignupFields: 'newcomers',

  shortCode: 'insiders',
  subscriptions: 'insiders',
  dashboards: 'insiders',
  tocSettings: 'insiders',
} as const satisfies Record<Exclude<keyof GroupSettings, '__typename'>, 'everybody' | 'newcomers' | 'insiders'>

/**
 * Details of an event or a session in a group. Newcomers can read what happens and when, but only insiders and invited people can read
 * where.
 */
export const SESSION_VISIBILITY = {
  _id: 'newcomers',
  title: 'newcomers',
  headline: 'newcomers',
  description: 'newcomers',
  date: 'newcomers',
  dates: 'newcomers',
  startTime: 'newcomers',
  endTime: 'newcomers',
  displayStartTime: 'newcomers',
  displayEndTime: 'newcomers',
  allDay: 'newcomers',
  timeZone: 'newcomers',
  rsvpLink: 'newcomers',
  speakerSettings: 'newcomers',
  sponsorSettings: 'newcomers',

  location: 'insiders',
  link: 'insiders',
  // Newcomers only get its type: online or in person.
  eventLocationSettings: 'insiders',
} as const satisfies Record<Exclude<keyof TimeAndPlaceSettings, '__typename'>, 'newcomers' | 'insiders'>

export const keysOf = <Name extends string>(table: Record<Name, unknown>) => Object.keys(table) as Name[]

const fieldsFor = <Audience extends string>(table: Record<string, Audience>, ...audiences: Audience[]): ReadonlySet<string> =>
  new Set(Object.keys(table).filter((name) => audiences.includes(table[name])))

/** Precomputed, because they are needed for every person and group in every result. */
export const PROFILE_FIELDS = {
  everybody: fieldsFor(PROFILE_VISIBILITY, 'everybody'),
  acquaintances: fieldsFor(PROFILE_VISIBILITY, 'everybody', 'acquaintances'),
}
export const SETTINGS_FIELDS = {
  everybody: fieldsFor(SETTINGS_VISIBILITY, 'everybody'),
  newcomers: fieldsFor(SETTINGS_VISIBILITY, 'everybody', 'newcomers'),
  insiders: fieldsFor(SETTINGS_VISIBILITY, 'everybody', 'newcomers', 'insiders'),
}
export const SESSION_FIELDS = { newcomers: fieldsFor(SESSION_VISIBILITY, 'newcomers') }

export function pickFields<Item extends object>(names: ReadonlySet<string>, record: Item): Partial<Item> {
  const part: Partial<Item> = {}
  for (const name of Object.keys(record) as (keyof Item & string)[]) if (names.has(name)) part[name] = record[name]
  return part
}
