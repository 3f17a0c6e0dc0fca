import { getCardTypesWith, isNews } from 'qv-core/rules/cardFacts'
import { nameKey } from 'qv-core/rules/searchText'
import type { Context, Resolvers } from '../api/context'
import { ensure } from '../errors'
import { eventCardsOf } from '../event/eventLists'
import { filterValues } from '../input/withoutNulls'
import {
  canBeNewsFor,
  canEditCard,
  canFindCard,
  canViewCard,
  cardPath,
  groupAccess,
  groupIdsOf,
  groupOfCard,
  isHero,
  isSuperAdmin,
  possibleContactsOf,
  type Viewer,
} from '../permissions'
import { type PageOptions, pageOf, type WalkOptions } from '../store/collection'
import { type CardRecord, cards, feedUrl, groups, TEMPLATES_URL } from '../store/records'
import { findCard, findCards, isContainer, newsSetting } from './card'
import { allOf, BY_ACTIVE_ACCOUNTS, below, type Condition, isIn, slice, sortOrder } from './children'

const NEVER_NEWS = JSON.stringify(getCardTypesWith(({ news }) => news === 'never'))

/** The card, its chapter or its book is public, although its group isn't. */
const IS_PUBLIC = `EXISTS (
  SELECT 1 FROM cards AS chapter LEFT JOIN cards AS book ON book._id = chapter.parent
  WHERE chapter._id IN (cards._id, cards.parent) AND (chapter.isPublic = 1 OR book.isPublic = 1))`

/** Excludes cards of groups that the viewer can't access, unless they are public, so that `canFindCard` has fewer to check. */
const onVisibleShelves = (viewer: Viewer): Condition | undefined =>
  isSuperAdmin(viewer)
    ? undefined
    : {
        sql: `shelf NOT IN (
          SELECT shelf FROM groups
          WHERE level IN ('private', 'secret') AND shelf IS NOT NULL AND _id NOT IN (SELECT value FROM json_each(?)))
          OR ${IS_PUBLIC}`,
        values: [JSON.stringify(groupIdsOf(viewer))],
      }

/**
 * Excludes most of the cards that `canBeNewsFor` would reject for a hero. Checking each one would be slow, because nearly all are rejected.
 */
const allowedForHero = (viewer: Viewer): Condition | undefined =>
  viewer && isHero(viewer)
    ? {
        sql: `coalesce(author, '') = '' OR author IN (SELECT value FROM json_each(?)) OR shelf IN (SELECT shelf FROM groups WHERE level IS NOT 'public')`,
        values: [JSON.stringify(possibleContactsOf(viewer))],
      }
    : undefined

export function isNewsCard({ type, library_settings, parent }: CardRecord): boolean {
  const container = cards.get(parent)
  return isNews(type, library_settings, { displayInNewsfeed: container && newsSetting(container) })
}

/** The newsfeed query. It is limited to what the viewer may see, and to the cards that match `scope`. */
export function newsOptions(viewer: Viewer, scope?: Condition, sortType?: string | null) {
  return {
    where: { isArchived: false },
    ...allOf(
      scope,
      { sql: 'type NOT IN (SELECT value FROM json_each(?))', values: [NEVER_NEWS] },
      BY_ACTIVE_ACCOUNTS,
      onVisibleShelves(viewer),
      allowedForHero(viewer),
    ),
    order: sortOrder(sortType),
    filter: (card: CardRecord) => !card.thread && isNewsCard(card) && canBeNewsFor(viewer, card) && canFindCard(viewer, card),
  } satisfies WalkOptions<CardRecord>
}

/**
 * Selects the news of these groups, which are the posts on their shelves. If the viewer has full access to a group, posts in the containers
 * to which it subscribes are included too.
 */
function newsSourcesOf(viewer: Viewer, groupIds: readonly string[]): Condition {
  const list = groups.getAll(groupIds)
  const shelves = isIn(
    'shelf',
    list.flatMap(({ shelf }) => shelf ?? []),
  )
  const accessible = list.filter((group) => groupAccess(viewer, group) === 'full')
  const subscriptions = findCards(accessible.flatMap(({ settings }) => settings.subscriptions ?? []))
  if (subscriptions.length === 0) return shelves
  const subscribed = below(...subscriptions)
  return { sql: `${shelves.sql} OR ${subscribed.sql}`, values: [...shelves.values, ...subscribed.values] }
}

/**
 * Selects the cards within these containers. The id of an author selects nothing, because a list of an author's posts would reveal their
 * anonymous ones.
 */
const withinCards = (ids: readonly string[]) => below(...cards.getAll(ids))

const without = (ids: readonly string[]): Condition => ({
  sql: '_id NOT IN (SELECT value FROM json_each(?))',
  values: [JSON.stringify(ids)],
})

const POOL_SIZE = 200
const COUNTS = { high: 3, medium: 3, low: 2, random: 2 }

const engagementOf = ({ commentCount, ratings_rank }: CardRecord) => (commentCount ?? 0) + (ratings_rank ?? 0)

const shuffled = <Item>(list: Item[]) =>
  list
    .map((item) => ({ item, position: Math.random() }))
    .sort((one, other) => one.position - other.position)
    .map(({ item }) => item)

/**
 * Picks random cards with high, medium and low engagement, and some regardless of it. If there are too few of one kind, random other cards
 * take their place.
 */
function pickMix(pool: CardRecord[], counts: { high: number; medium: number; low: number; random: number }): CardRecord[] {
  const ranked = pool.toSorted((one, other) => engagementOf(other) - engagementOf(one))
  const third = Math.ceil(ranked.length / 3)
  const picked = new Set([
    ...shuffled(ranked.slice(0, third)).slice(0, counts.high),
    ...shuffled(ranked.slice(third, 2 * third)).slice(0, counts.medium),
    ...shuffled(ranked.slice(2 * third)).slice(0, counts.low),
  ])
  const size = counts.high + counts.medium + counts.low + counts.random
  for (const card of shuffled(ranked)) if (picked.size < size) picked.add(card)
  return shuffled([...picked])
}

/** Every group has a book called "Channels", so the name of the group also finds it. */
const titleContains = (text: string | null | undefined): Condition | undefined => {
  const key = nameKey(text)
  const shelves = "SELECT _id FROM cards WHERE type = 'shelf' AND instr(title, ?) > 0"
  return key ? { sql: `instr(title, ?) > 0 OR (subtype = 'CHANNELS' AND shelf IN (${shelves}))`, values: [key, key] } : undefined
}

const markedAs = (kind: string, user: string): Condition => ({
  sql: '_id IN (SELECT target FROM marks WHERE user = ? AND kind = ?)',
  values: [user, kind],
})

interface ListArguments {
  searchQuery?: string | null
  limit?: number | null
  cursor?: string | null
  sortType?: string | null
}

/** One of the viewer's own lists, such as their bookmarks. */
function listOfUser(conditionFor: (user: string) => Condition) {
  return (_: unknown, { searchQuery, limit, cursor, sortType }: ListArguments, { viewer }: Context) => {
    if (!viewer) return pageOf([])
    const options: PageOptions<CardRecord> = {
      ...allOf(conditionFor(viewer._id), titleContains(searchQuery)),
      order: sortOrder(sortType),
      limit,
      cursor,
    }
    return cards.page({ ...options, filter: (card) => canViewCard(viewer, card) })
  }
}

const MAX_RESULTS = 30

/** Whether a picker offers this card: personal feeds only to their owners, and templates only to their editors. */
function isOffered(viewer: Viewer, card: CardRecord): boolean {
  if (!isContainer(card)) return true
  const path = cardPath(card)
  if (path.some(({ url }) => url.startsWith('system-'))) return viewer !== undefined && card.url === feedUrl(viewer._id)
  const isInTemplate = groupOfCard(card)?.isTemplate || path.some(({ url }) => url === TEMPLATES_URL)
  return !isInTemplate || canEditCard(viewer, card)
}

export const feedResolvers: Resolvers = {
  Query: {
    newsFeed: (_, { limit, offset }, { viewer }) => slice(cards.walk(newsOptions(viewer)), limit ?? 10, offset),
    paginatedNewsFeed(_, { groupId, filterIds, limit, cursor, sortType }, { viewer }) {
      const ids = filterValues(filterIds)
      return cards.page({
        ...newsOptions(viewer, allOf(groupId ? newsSourcesOf(viewer, [groupId]) : undefined, ids && withinCards(ids)), sortType),
        limit,
        cursor,
      })
    },
    getRandomEngagementCardSampling(_, options, { viewer }) {
      ensure(!options.userId || options.userId === viewer?._id, 'This feed belongs to somebody else.')
      const [groupIds, excluded] = [filterValues(options.groupIds), filterValues(options.cardBlacklist)]
      const scope = allOf(groupIds && newsSourcesOf(viewer, groupIds), excluded && without(excluded))
      return pickMix(slice(cards.walk(newsOptions(viewer, scope)), POOL_SIZE, 0), {
        high: options.highCount ?? COUNTS.high,
        medium: options.mediumCount ?? COUNTS.medium,
        low: options.lowCount ?? COUNTS.low,
        random: options.randomCount ?? COUNTS.random,
      })
    },

    myBookmarks: listOfUser((user) => markedAs('bookmark', user)),
    myPledges: listOfUser((user) => markedAs('pledge', user)),
    myEvents: listOfUser(eventCardsOf),

    listCards(_, { searchQuery, libraryUrl, groupId, types, subTypes, childrenTypes, showEmpty, limit }, { viewer }) {
      const library = findCard(libraryUrl)
      const childTypes = childrenTypes?.length
        ? { sql: 'AND child.type IN (SELECT value FROM json_each(?))', values: [JSON.stringify(childrenTypes)] }
        : undefined
      const list = cards.walk({
        where: { type: filterValues(types), subtype: filterValues(subTypes), isArchived: false },
        ...allOf(
          titleContains(searchQuery),
          library && below(library),
          groupId ? isIn('shelf', [groups.get(groupId)?.shelf ?? '']) : undefined,
          showEmpty === false
            ? {
                sql: `EXISTS (SELECT 1 FROM cards AS child WHERE child.parent = cards._id ${childTypes?.sql ?? ''})`,
                values: childTypes?.values ?? [],
              }
            : undefined,
        ),
        // Without a search text, the user is probably looking for what they have just created.
        order: searchQuery ? 'title' : '-published',
        filter: (card) => !card.thread && isOffered(viewer, card) && canFindCard(viewer, card),
      })
      return slice(list, limit ?? MAX_RESULTS, 0)
    },

    getTemplatesAvailableToUser: (_, { type, limit, cursor, sortType }, { viewer }) =>
      cards.page({
        where: { isTemplate: true, type: type ?? 'book', isArchived: false },
        order: sortOrder(sortType ?? 'az'),
        filter: (card) => canViewCard(viewer, card),
        limit,
        cursor,
      }),

    getChildrenCards(_, { input: { parentUrl, types, templatesOnly, limit } }, { viewer }) {
      const parent = findCard(parentUrl)
      return parent
        ? cards.page({
            where: { type: filterValues(types), isTemplate: templatesOnly || undefined, isArchived: false },
            ...below(parent),
            order: 'rankOrder',
            filter: (card) => canFindCard(viewer, card),
            limit,
          })
        : pageOf([])
    },
  },
}
