import type { LocationInput } from 'qv-core/graphql/generated/schemaTypes'
import { toSearchText } from 'qv-core/rules/searchText'
import type { Resolvers } from '../api/context'
import { getCard } from '../card/card'
import type { Condition } from '../card/children'
import { marks } from '../card/marks'
import { ensure } from '../errors'
import { canFindGroup, canViewCard, ensureCanRespond, groupsOf, type Viewer, visiblePeopleAt, withVisibleEvent } from '../permissions'
import { Collection, pageOf, type Stored } from '../store/collection'
import { type CardRecord, cards, type GroupRecord, groups, pairId, type Standing, type StoredSession, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { locationOf, milesBetween, spanOf, withPoints } from './sessions'

/** One person's response to one event card. */
interface RsvpRecord extends Stored {
  card: string
  user: string
  status: string
  at: string
}
export const rsvps = new Collection<RsvpRecord>('rsvps', { card: 'card', user: 'user', at: 'at' })

const ATTENDING = ['GOING', 'INTERESTED', 'YES_ATTENDING', 'MAYBE_ATTENDING']
/** Everybody who responded that they will or might come. */
export const guestsOfCard = ({ _id }: CardRecord) =>
  rsvps
    .list({ card: _id })
    .filter(({ status }) => ATTENDING.includes(status))
    .map(({ user }) => user)

/** The standings in an event group that count as attending. */
const ATTENDING_STANDINGS: Standing[] = ['admin', 'member', 'interested']

/** Event cards that the user created or wants to attend. */
export const eventCardsOf = (user: string): Condition => ({
  sql: `type = 'event' AND (author = ? OR _id IN (SELECT card FROM rsvps WHERE user = ? AND data ->> '$.status' IN (${ATTENDING.map(() => '?')})))`,
  values: [user, user, ...ATTENDING],
})

export const sessionOf = (record: CardRecord | GroupRecord): StoredSession | null | undefined => {
  if (record.eventOverviewDetails) return record.eventOverviewDetails
  const own = 'eventSettings' in record ? record.eventSettings : undefined
  return own ?? record.timeAndPlaceSettings?.[0]
}

/** When the card's event takes place. If the card only refers to an event group, the group's event counts. */
export function cardSpan(card: CardRecord) {
  const session = sessionOf(card) ?? groups.get(card.aliases?.[0]?.url)?.eventOverviewDetails
  return session ? spanOf(session) : undefined
}

export function hasEnded(event: CardRecord | GroupRecord): boolean {
  const session = sessionOf(event)
  const span = 'url' in event ? cardSpan(event) : session && spanOf(session)
  return span ? span.end < Date.now() : false
}

export interface EventFilters {
  searchQuery?: string | null
  filter?: string | null
  dayEnds?: string | null
  hideActive?: boolean | null
  sortType?: string | null
  locationType?: string | null
  location?: LocationInput | null
  distance?: number | null
}

/** The searchable texts of an event or session: its topic, location and speakers. */
function textsOfSession(session: StoredSession | null | undefined) {
  const { title, headline, description, speakerSettings, eventLocationSettings } = session ?? {}
  const speakers = users.getAll((speakerSettings?.aliases ?? []).map(({ url }) => url))
  const { name } = eventLocationSettings?.venue ?? {}
  const address = session && locationOf(session)?.formatted_address
  return [title, headline, description, name, address, ...speakers.map(({ profile }) => profile.full_name)]
}

function searchTextOf(event: CardRecord | GroupRecord): string {
  const own = 'type' in event ? [event.title, event.description] : [event.profile.full_name, event.profile.short_bio]
  return [...own, ...[sessionOf(event), ...(event.timeAndPlaceSettings ?? [])].flatMap(textsOfSession)].join('\n')
}

const DAY = 24 * 60 * 60 * 1000
const DEFAULT_DISTANCE = 40

export function sortedEvents<Event extends CardRecord | GroupRecord>(events: Event[], filters: EventFilters, now = Date.now()): Event[] {
  const { filter, hideActive, sortType, locationType, distance } = filters
  const searchText = toSearchText(filters.searchQuery)
  const center = withPoints<StoredSession['location']>(filters.location)?.location
  const midnight = Date.parse(filters.dayEnds ?? '') || new Date(now).setUTCHours(24, 0, 0, 0)
  const latest: Record<string, number> = { today: midnight, next_seven_days: now + 7 * DAY }

  const entries = events.flatMap((event) => {
    const session = sessionOf(event)
    const span = session && spanOf(session)
    if (!span) return []
    const type = session.eventLocationSettings?.type ?? 'in_person'
    const point = locationOf(session)?.location
    const isPast = span.end < now
    const matches =
      (filter === 'all_events' || isPast === (filter === 'past_events')) &&
      span.start < (latest[filter ?? ''] ?? Number.POSITIVE_INFINITY) &&
      !(hideActive && filter !== 'all_events' && span.start <= now && !isPast) &&
      (!locationType || locationType === 'all' || type.includes(locationType)) &&
      (!center?.coordinates || (point?.coordinates && milesBetween(center, point) <= (distance ?? DEFAULT_DISTANCE))) &&
      (!searchText || toSearchText(searchTextOf(event)).includes(searchText))
    return matches
      ? [{ event, start: span.start, published: 'created' in event ? event.created : Date.parse(event.date?.publish ?? '') }]
      : []
  })
  if (sortType === 'recently_published') entries.sort((one, other) => other.published - one.published)
  else entries.sort((one, other) => (one.start - other.start) * (sortType === 'date_descending' ? -1 : 1))
  return entries.map(({ event }) => event)
}

const isEvent = (group: GroupRecord) => group.subtype === 'event' && !group.isTemplate

/** A page of event cards and event groups that the viewer may see. */
function eventPage(
  viewer: Viewer,
  list: { cards: CardRecord[]; groups: GroupRecord[] },
  filters: EventFilters,
  limit?: number | null,
  cursor?: string | null,
) {
  const visible = [
    ...list.cards.filter((card) => !card.isArchived && canViewCard(viewer, card)),
    ...list.groups.filter((group) => isEvent(group) && canFindGroup(viewer, group)).map((group) => withVisibleEvent(viewer, group)),
  ]
  const page = pageOf(sortedEvents(visible, filters), limit, cursor)
  return { ...page, results: page.results.map((event) => ({ ...event, __typename: 'type' in event ? 'ContentCard' : 'Group' })) }
}

const bookmarked = (user: string) => marks.list({ user, kind: 'bookmark' }).map(({ target }) => target)

const EMPTY_PAGE = { hasMore: false, results: [] }

const toAttendance = ({ card, user, status }: RsvpRecord) => ({ card, user: users.get(user), status })

export const eventResolvers: Resolvers = {
  Query: {
    getEventsInMyGroups(_, { limit, cursor, ...filters }, { viewer }) {
      if (!viewer) return EMPTY_PAGE
      const joinedGroups = groupsOf(viewer._id)
      const shelves = joinedGroups.flatMap(({ shelf }) => shelf ?? [])
      const eventGroups = groups.list({ parentGroup: joinedGroups.map(({ _id }) => _id), subtype: 'event' })
      const all = { cards: cards.list({ shelf: shelves, type: 'event' }), groups: [...new Set([...joinedGroups, ...eventGroups])] }
      return eventPage(viewer, all, filters, limit, cursor)
    },
    myBookmarkedEvents(_, { limit, cursor, ...filters }, { viewer }) {
      if (!viewer) return EMPTY_PAGE
      const ids = bookmarked(viewer._id)
      const all = { cards: cards.getAll(ids).filter(({ type }) => type === 'event'), groups: groups.getAll(ids) }
      return eventPage(viewer, all, filters, limit, cursor)
    },
    getMyEvents(_, { limit, cursor, ...filters }, { viewer }) {
      if (!viewer) return EMPTY_PAGE
      const { sql, values } = eventCardsOf(viewer._id)
      const all = { cards: cards.select(`WHERE ${sql}`, values), groups: groupsOf(viewer._id, ATTENDING_STANDINGS) }
      return eventPage(viewer, all, filters, limit, cursor)
    },
    myInterestedEvents(_, { limit, cursor }, { viewer }) {
      if (!viewer) return EMPTY_PAGE
      const answered = rsvps.list({ user: viewer._id }).filter(({ status }) => ATTENDING.includes(status))
      const all = { cards: cards.getAll(answered.map(({ card }) => card)), groups: groupsOf(viewer._id, ATTENDING_STANDINGS) }
      return eventPage(viewer, all, { filter: 'all_events', sortType: 'date_descending' }, limit, cursor)
    },
    getEventAttendance(_, { cardUrl, limit, cursor }, { viewer }) {
      const card = getCard(viewer, cardUrl)
      if (!viewer) return EMPTY_PAGE
      const page = rsvps.page({ where: { card: card._id }, ...visiblePeopleAt(viewer, { card }), order: 'at', limit, cursor })
      return { ...page, results: page.results.map(toAttendance) }
    },
  },
  Mutation: {
    rsvpToEvent(_, { cardUrl, status }, { user }) {
      const card = getCard(user, cardUrl)
      ensure(card.type === 'event', 'This is not an event.')
      if (status !== 'NO_RESPONSE') ensureCanRespond(user, card)
      const _id = pairId(card._id, user._id)
      // A changed response keeps its position in the list.
      const { at } = rsvps.get(_id) ?? { at: timestamp() }
      rsvps.remove(_id)
      if (status !== 'NO_RESPONSE') rsvps.insert({ _id, card: card._id, user: user._id, status, at })
      return card
    },
  },
  ContentCard: {
    /**
     * The viewer's own response, followed by the first responses of other people; `getEventAttendance` lists all. Visitors see none,
     * because a visitor might be a person whom one of the guests has blocked.
     */
    eventAttendance({ _id }, _, { viewer }) {
      if (!viewer) return []
      const own = rsvps.get(pairId(_id, viewer._id))
      const first = rsvps.list({ card: _id }, { order: 'at', limit: 20 })
      return [...(own ? [own] : []), ...first.filter(({ user }) => user !== viewer._id)].map(toAttendance)
    },
  },
}
