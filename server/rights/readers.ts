import type { GroupSettings, Profile, TimeAndPlaceSettings } from 'qv-core/graphql/generated/schemaTypes'

// Who reads what people and groups tell, member by member. What nobody has opened is told to nobody, and the compiler
// names every member of the schema about which nobody has decided. Each table begins with the widest circle; a narrower
// one reads what the wider ones read as well.

/** Of a person's account everybody reads this. Who reads the rest stands with its answers. */
export const OPEN_IN_ACCOUNTS = ['_id', 'type', 'accountStatus', 'isAnonymous', 'isVerified', 'isUserSuperAdmin'] as const

/** Of a group, a secret one included, this is read by everybody who has its link. */
export const OPEN_IN_GROUPS = ['_id', 'username', 'subtype', 'isTemplate', 'whitelabelVerbage'] as const

/** What others count and compare, and what it tells to whom, stands with its answers. */
type Reckoned =
  'followersCount' | 'connectionsCount' | 'following' | 'isFollowingUser' | 'connectionStatus' | 'loggedInUserConnectionStatus'

/** A profile that isn't private has everybody for an acquaintance whom the person hasn't blocked. */
export const PROFILE = {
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

  // `readsContact` says who that is.
  email: 'contacts',
  phone: 'contacts',

  birthday: 'self',
  // Who asks reads the answers to his questions, and others what a person shares in them.
  customFields: 'self',
  newsfeedFilter: 'self',
  primaryMembershipId: 'self',
  userEvent: 'self',
} as const satisfies Record<Exclude<keyof Profile, '__typename' | Reckoned>, 'everybody' | 'acquaintances' | 'contacts' | 'self'>

/** Newcomers find the group, or came by its code or an invitation; insiders read what is written in it, in a public one everybody. */
export const GROUP_SETTINGS = {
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
export const SESSION = {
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

export const namesIn = <Name extends string>(table: Record<Name, unknown>) => Object.keys(table) as Name[]

const namesFor = <Circle extends string>(table: Record<string, Circle>, ...circles: Circle[]): ReadonlySet<string> =>
  new Set(Object.keys(table).filter((name) => circles.includes(table[name])))

/** What each circle reads, made once: it is asked for every person and group in every answer. */
export const READ_IN_PROFILES = {
  everybody: namesFor(PROFILE, 'everybody'),
  acquaintances: namesFor(PROFILE, 'everybody', 'acquaintances'),
}
export const READ_IN_SETTINGS = {
  everybody: namesFor(GROUP_SETTINGS, 'everybody'),
  newcomers: namesFor(GROUP_SETTINGS, 'everybody', 'newcomers'),
  insiders: namesFor(GROUP_SETTINGS, 'everybody', 'newcomers', 'insiders'),
}
export const READ_IN_SESSIONS = { newcomers: namesFor(SESSION, 'newcomers') }

/** The part of a record that bears one of the names. */
export function only<Item extends object>(names: ReadonlySet<string>, record: Item): Partial<Item> {
  const part: Partial<Item> = {}
  for (const name of Object.keys(record) as (keyof Item & string)[]) if (names.has(name)) part[name] = record[name]
  return part
}
