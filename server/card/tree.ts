import { randomBytes } from 'node:crypto'
import { removeCommentsOf } from '../conversation/comment'
import { publish } from '../events'
import { freeWord } from '../freeWord'
import { forgetWriters } from '../laidOver'
import { applications, type CardRecord, cardRoles, cards } from '../records'
import { demand } from '../refusal'
import { cardPath } from '../rights'
import { newId } from '../store/collection'
import { moment } from '../store/moment'
import { CONTAINER_TYPES, findCard } from './card'
import { rsvps } from './eventLists'
import { marks } from './marks'
import { copyTags, setTags } from './tags'
import { taskReports } from './taskReports'
import { votes } from './votes'

/** Where a card of each kind may lie. Posts hold their own further chapters and the cards that stand behind them. */
export function fitsInto(type: string, parent: CardRecord): boolean {
  if (type === 'library') return false
  if (type === 'shelf') return parent.type === 'library'
  if (type === 'book') return parent.type === 'shelf'
  if (type === 'chapter') return !['library', 'shelf'].includes(parent.type)
  return !['library', 'shelf', 'book'].includes(parent.type)
}

// Words at which the client looks for certain cards, whoever made them.
const RESERVED = /^(root$|feed-|system-)|formspec/

/** An address word made from a title. */
export const freeUrl = (wish: string | null | undefined) => freeWord(wish, 'card', (word) => !RESERVED.test(word) && !findCard(word))

const newShortCode = () => randomBytes(5).toString('base64url').replace(/[-_]/g, '0').toUpperCase()

/** A new last place among the siblings; never 0, which screens read as no place at all. */
const lastPlace = (parent: string | null) => (parent ? (cards.first({ parent }, '-rankOrder')?.rankOrder ?? 0) + 1 : 1)

const shelfOf = (type: string, _id: string, parent: CardRecord | undefined) =>
  type === 'shelf' || type === 'library' || !parent ? _id : parent.shelf

type NewCard = Partial<Omit<CardRecord, '_id' | 'parent' | 'shelf'>> & Pick<CardRecord, 'type'>

/** Puts a new card into the tree, last among its siblings. */
export function addCard({ url, ...card }: NewCard, parent?: CardRecord): CardRecord {
  const _id = newId()
  const now = moment()
  const added = cards.insert({
    _id,
    // The newest layout, in which documents and links show their title.
    vs: '1.0.2',
    shortCode: newShortCode(),
    author: null,
    ...card,
    url: url ?? freeUrl(card.title),
    parent: parent?._id ?? null,
    shelf: shelfOf(card.type, _id, parent),
    rankOrder: card.rankOrder || lastPlace(parent?._id ?? null),
    date: { publish: now, last_update: now, ...card.date },
  })
  if (added.type === 'book') publish('bookAdded', { bookId: added._id })
  return added
}

/** The card and everything below it, each after its parent. */
export function subtree(top: CardRecord): CardRecord[] {
  const found = [top]
  for (let level = found; level.length > 0; ) {
    level = cards.list({ parent: level.map(({ _id }) => _id) }, { order: 'published' })
    found.push(...level)
  }
  return found
}

/** Lays a card with all that it holds under another one. */
export function moveCard(card: CardRecord, parent: CardRecord): CardRecord {
  demand(fitsInto(card.type, parent), `This can't lie in a ${parent.type}.`)
  demand(!cardPath(parent).some(({ _id }) => _id === card._id), "A card can't lie in itself.")
  const rankOrder = card.parent === parent._id ? card.rankOrder : lastPlace(parent._id)
  const shelves = new Map([[parent._id, parent.shelf]])
  for (const each of subtree(cards.update(card._id, { parent: parent._id, rankOrder }))) {
    const shelf = each.type === 'shelf' ? each._id : (shelves.get(each.parent ?? '') ?? null)
    shelves.set(each._id, shelf)
    if (shelf !== each.shelf) cards.update(each._id, { shelf })
  }
  return cards.get(card._id)!
}

/** The same card for a new place: what people said and did stays with the old one. */
function freshCopy(card: CardRecord, urls: Map<string, string>): NewCard {
  const { _id, url, shortCode, parent, shelf, commentCount, flags, isArchived, ...content } = card
  const address = <Url extends string | null | undefined>(old: Url) => urls.get(old ?? '') ?? old
  return {
    ...content,
    url: urls.get(url),
    ratings_rank: 0,
    ratings_sentiment_score: 0,
    ratings_quality_score: 0,
    ratings_relevance_score: [],
    aliases: content.aliases?.map((alias) => ({ ...alias, url: address(alias.url) })),
    mobilizationSettings: content.mobilizationSettings && {
      ...content.mobilizationSettings,
      efforts: content.mobilizationSettings.efforts?.map((effort) => effort && { ...effort, url: address(effort.url) }),
    },
    pledgeItems: content.pledgeItems && {
      _id: newId(),
      pledgeKeys: content.pledgeItems.pledgeKeys.map((key) => ({ ...key, _id: newId() })),
    },
  }
}

/** Copies a card with all that it holds. `own` is for the card itself; with `every`, for what it holds as well, the copies are new cards of today. */
export function copyCard(
  card: CardRecord,
  parent: CardRecord | undefined,
  { own, every }: { own?: Partial<NewCard>; every?(original: CardRecord): Partial<NewCard> } = {},
): CardRecord {
  demand(!parent || fitsInto(card.type, parent), `This can't lie in a ${parent?.type}.`)
  const [, ...inside] = subtree(card)
  const urls = new Map([card, ...inside].map(({ url }) => [url, freeUrl(url)]))
  const copy = (original: CardRecord, place: CardRecord | undefined, changes: Partial<NewCard>) => {
    const made = addCard({ ...freshCopy(original, urls), ...(every && { date: {}, ...every(original) }), ...changes }, place)
    copyTags(original, made)
    return made
  }
  const top = copy(card, parent, { rankOrder: undefined, ...own })
  const copies = new Map([[card._id, top]])
  for (const each of inside) copies.set(each._id, copy(each, copies.get(each.parent ?? ''), {}))
  return top
}

/** Deletes a card with all that it holds, and all that was said and done about it. */
export function removeCard(card: CardRecord) {
  for (const each of subtree(card)) {
    removeCommentsOf(each)
    setTags(each._id, [])
    marks.removeWhere({ target: each._id })
    votes.removeWhere({ card: each._id })
    rsvps.removeWhere({ card: each._id })
    taskReports.removeWhere({ activityId: each._id })
    applications.removeWhere({ posting: each._id })
    cardRoles.removeWhere({ card: each._id })
    forgetWriters(each)
    cards.remove(each._id)
  }
}

const LEAST_GAP = 1e-6

/** Gives a card its place between two siblings; without room between them all siblings are numbered anew. */
export function placeBetween(card: CardRecord, left: CardRecord | undefined, right: CardRecord | undefined) {
  if ([left?._id, right?._id].includes(card._id)) return { card, siblings: [] }
  demand(
    [left, right].every((each) => !each || each.parent === card.parent),
    'These cards lie in different places.',
  )
  const from = left?.rankOrder ?? 0
  const to = right ? (right.rankOrder ?? 0) : from + 2
  if (to - from > LEAST_GAP) return { card: cards.update(card._id, { rankOrder: (from + to) / 2 }), siblings: [] }

  const others = cards.list({ parent: card.parent }, { order: 'rankOrder' }).filter(({ _id }) => _id !== card._id)
  const at = others.findIndex(({ _id }) => _id === right?._id)
  const siblings = others.toSpliced(at, 0, card).map(({ _id }, index) => cards.update(_id, { rankOrder: index + 1 }))
  return { card: cards.get(card._id)!, siblings }
}

/** Lets the posts of a chapter follow its settings again; who may see them stays. */
export function resetChildren(chapter: CardRecord): CardRecord[] {
  return cards
    .list({ parent: chapter._id })
    .filter(({ type }) => !CONTAINER_TYPES.includes(type))
    .map(({ _id, library_settings: settings }) =>
      cards.update(_id, {
        library_settings: { protectionLevel: settings?.protectionLevel, accessRoleWhitelist: settings?.accessRoleWhitelist },
      }),
    )
}
