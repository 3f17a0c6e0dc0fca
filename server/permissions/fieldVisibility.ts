import type { GroupSettings, Profile, TimeAndPlaceSettings } from 'qv-core/graphql/generated/schemaTypes'

// Who reads what people and groups tell, member by member. What nobody has opened is told to nobody, and the compiler
// names every member of the schema about which nobody has decided. Each table begins with the widest circle; a narrower
// one reads what the wider ones read as well.

/** Of a person's account everybody reads this. Who reads the rest stands with its answers. */
export const PUBLIC_ACCOUNT_FIELDS = ['_id', 'type', 'accountStatus', 'isAnonymous', 'isVerified', 'isUserSuperAdmin'] as const

/** Of a group, a secret one included, this is read by everybody who has its link. */
export const PUBLIC_GROUP_FIELDS = ['_id', 'username', 'subtype', 'isTemplate', 'whitelabelVerbage'] as const

/** Counted and compared for who asks; who reads it stands with its answers. */
type ComputedField =
  'followersCount' | 'connectionsCount' | 'following' | 'isFollowingUser' | 'connectionStatus' | 'loggedInUserConnectionStatus'

/** To a profile that isn't private everybody is an acquaintance, but for those whom the person has blocked. */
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
  // Everybody reads a hero's name in it, but not its age.
  simple: 'acquaintances',

  // `canViewContact` says who that is.
  email: 'contacts',
  phone: 'contacts',

  birthday: 'self',
  // Who asks reads the answers to his questions, and others what a person shares in them.
  customFields: 'self',
  newsfeedFilter: 'self',
  primaryMembershipId: 'self',
  userEvent: 'self',
} as const satisfies Record<Exclude<keyof Profile, '__typename' | ComputedField>, 'everybody' | 'acquaintances' | 'contacts' | 'self'>

/** Newcomers find the group, or came by its code or an invitation; insiders read what is written in it, in a public one everybody. */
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

/** Of an event, or a session of one, in a group: who finds the group learns what happens, and its insiders where they meet. */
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
  // Newcomers learn whether they have to go there.
  eventLocationSettings: 'insiders',
} as const satisfies Record<Exclude<keyof TimeAndPlaceSettings, '__typename'>, 'newcomers' | 'insiders'>

export const keysOf = <Name extends string>(table: Record<Name, unknown>) => Object.keys(table) as Name[]

const namesFor = <Circle extends string>(table: Record<string, Circle>, ...circles: Circle[]): ReadonlySet<string> =>
  new Set(Object.keys(table).filter((name) => circles.includes(table[name])))

/** What each circle reads, made once: it is asked for every person and group in every answer. */
export const PROFILE_FIELDS = {
  everybody: namesFor(PROFILE_VISIBILITY, 'everybody'),
  acquaintances: namesFor(PROFILE_VISIBILITY, 'everybody', 'acquaintances'),
}
export const SETTINGS_FIELDS = {
  everybody: namesFor(SETTINGS_VISIBILITY, 'everybody'),
  newcomers: namesFor(SETTINGS_VISIBILITY, 'everybody', 'newcomers'),
  insiders: namesFor(SETTINGS_VISIBILITY, 'everybody', 'newcomers', 'insiders'),
}
export const SESSION_FIELDS = { newcomers: namesFor(SESSION_VISIBILITY, 'newcomers') }

/** The part of a record that bears one of the names. */
export function pickFields<Item extends object>(names: ReadonlySet<string>, record: Item): Partial<Item> {
  const part: Partial<Item> = {}
  for (const name of Object.keys(record) as (keyof Item & string)[]) if (names.has(name)) part[name] = record[name]
  return part
}
