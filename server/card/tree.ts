import { randomBytes } from 'node:crypto'
import { publish } from '../api/events'
import { removeCommentsOf } from '../conversation/commentRecords'
import { ensure } from '../errors'
import { rsvps } from '../event/eventLists'
import { removeWriters } from '../input/mergeEdits'
import { uniqueSlug } from '../input/uniqueSlug'
import { notify } from '../notification/notify'
import { cardPath, isHero } from '../permissions'
import { newId } from '../store/collection'
import { applications, type CardRecord, cardRoles, cards, type UserRecord } from '../store/records'
import { timestamp } from '../store/timestamp'
import { findCard } from './card'
import { marks } from './marks'
import { copyTags, setTags } from './tags'
import { taskReports } from './taskReports'
import { votes } from './votes'

/** Which types a card can contain. Posts can contain chapters and the cards that belong to the post. */
export function fitsInto(type: string, parent: CardRecord): boolean {
  if (type === 'library') return false
  if (type === 'shelf') return parent.type === 'library'
  if (type === 'book') return parent.type === 'shelf'
  if (type === 'chapter') return !['library', 'shelf'].includes(parent.type)
  return !['library', 'shelf', 'book'].includes(parent.type)
}

// The client looks up certain cards by these URLs and trusts them, so users can't choose such a URL.
const RESERVED = /^(root$|feed-|system-)|formspec/

/** A URL made from the requested one, or else from the title. Children's titles are only for their family, so they aren't used. */
export const urlFor = (author: UserRecord, { url, title }: { url?: string | null; title?: string | null }) =>
  uniqueUrl(url ?? (isHero(author) ? null : title))

/** An unused URL made from the text. */
export const uniqueUrl = (text: string | null | undefined) => uniqueSlug(text, 'card', (slug) => !RESERVED.test(slug) && !findCard(slug))

const newShortCode = () => randomBytes(5).toString('base64url').replace(/[-_]/g, '0').toUpperCase()

/** The position after the last sibling. It starts at 1, because the client would read 0 as no position. */
const nextRankOrder = (parent: string | null) => (parent ? (cards.first({ parent }, '-rankOrder')?.rankOrder ?? 0) + 1 : 1)

const shelfOf = (type: string, _id: string, parent: CardRecord | undefined) =>
  type === 'shelf' || type === 'library' || !parent ? _id : parent.shelf

type NewCard = Partial<Omit<CardRecord, '_id' | 'parent' | 'shelf'>> & Pick<CardRecord, 'type'>

/** Adds a card as the last one of its siblings. */
export function addCard({ url, ...card }: NewCard, parent?: CardRecord): CardRecord {
  const _id = newId()
  const now = timestamp()
  const added = cards.insert({
    _id,
    // The newest layout, in which documents and links show their title.
    vs: '1.0.2',
    shortCode: newShortCode(),
    author: null,
    ...card,
    url: url ?? uniqueUrl(card.title),
    parent: parent?._id ?? null,
    shelf: shelfOf(card.type, _id, parent),
    rankOrder: card.rankOrder || nextRankOrder(parent?._id ?? null),
    date: { publish: now, last_update: now, ...card.date },
  })
  if (added.type === 'book') publish('bookAdded', { bookId: added._id })
  return added
}

/** The card and everything below it, parents before their children. */
export function subtree(top: CardRecord): CardRecord[] {
  const found = [top]
  for (let level = found; level.length > 0; ) {
    level = cards.list({ parent: level.map(({ _id }) => _id) }, { order: 'published' })
    found.push(...level)
  }
  return found
}

function ensureFits(card: CardRecord, parent: CardRecord) {
  ensure(fitsInto(card.type, parent), `This can't be placed in a ${parent.type}.`)
  ensure(!cardPath(parent).some(({ _id }) => _id === card._id), "A card can't be placed in itself.")
}

export function moveCard(card: CardRecord, parent: CardRecord): CardRecord {
  ensureFits(card, parent)
  const rankOrder = card.parent === parent._id ? card.rankOrder : nextRankOrder(parent._id)
  const shelves = new Map([[parent._id, parent.shelf]])
  for (const each of subtree(cards.update(card._id, { parent: parent._id, rankOrder }))) {
    const shelf = each.type === 'shelf' ? each._id : (shelves.get(each.parent ?? '') ?? null)
    shelves.set(each._id, shelf)
    if (shelf !== each.shelf) cards.update(each._id, { shelf })
  }
  return cards.get(card._id)!
}

/** Maps the URL and the `_id` of each original to the URL of its copy, or to undefined if the original wasn't copied. */
export type CopiedUrls = ReadonlyMap<string, string | undefined>

/** Names of the fields that contain URLs of cards. */
const URL_FIELDS = /url$|^(key|subscriptions|initialSubscriptions|cardAggregation|autoFollowCards)$/i

/** Replaces references to originals with references to their copies. Without a copy, the reference or its list entry is removed. */
export function replaceUrls<Value>(value: Value, copiedUrls: CopiedUrls): Value {
  const replaceIn = (part: unknown, name: string): unknown => {
    if (typeof part === 'string') return URL_FIELDS.test(name) && copiedUrls.has(part) ? copiedUrls.get(part) : part
    if (Array.isArray(part)) return part.map((each) => replaceIn(each, name)).filter((each) => each !== undefined)
    if (!part || typeof part !== 'object') return part
    const members = Object.entries(part).map(([key, each]) => [key, each, replaceIn(each, key)] as const)
    const hasNoCopy = members.some(([key, before, after]) => /^(url|key)$/.test(key) && before && !after)
    return hasNoCopy ? undefined : Object.fromEntries(members.map(([key, , after]) => [key, after]))
  }
  return replaceIn(value, '') as Value
}

/** The content for a copy, without comments, votes and other activity. */
function contentOf(
  { _id, url, shortCode, parent, shelf, commentCount, flags, isArchived, ...content }: CardRecord,
  copiedUrls: CopiedUrls,
): NewCard {
  return {
    ...replaceUrls(content, copiedUrls),
    url: copiedUrls.get(url),
    ratings_rank: 0,
    ratings_sentiment_score: 0,
    ratings_quality_score: 0,
    ratings_relevance_score: [],
    // Answers refer to their question by its id, so the copied questions need new ones.
    surveyQuestions: content.surveyQuestions?.map((question) => ({ ...question, _id: newId() })),
    pledgeItems: content.pledgeItems && {
      _id: newId(),
      pledgeKeys: content.pledgeItems.pledgeKeys.map((key) => ({ ...key, _id: newId() })),
    },
  }
}

interface CopyOptions {
  /** If false for a card, everything below it is left out too. */
  isCopied(card: CardRecord): boolean
  /** Changes to the copy of the top card. */
  changes?: Partial<NewCard>
  /** Changes to every copy. With this option the copies are dated today. */
  changesToAll?(original: CardRecord): Partial<NewCard>
}

export function copyCard(card: CardRecord, parent: CardRecord | undefined, { isCopied, changes, changesToAll }: CopyOptions) {
  if (parent) ensureFits(card, parent)
  const originals = subtree(card)
  const copiedIds = new Set([card._id])
  for (const each of originals) if (copiedIds.has(each.parent ?? '') && isCopied(each)) copiedIds.add(each._id)
  const copiedUrls = new Map<string, string | undefined>()
  for (const { _id, url } of originals) {
    const chosenUrl = _id === card._id ? changes?.url : undefined
    const copiedUrl = copiedIds.has(_id) ? (chosenUrl ?? uniqueUrl(url)) : undefined
    copiedUrls.set(url, copiedUrl).set(_id, copiedUrl)
  }
  const copies = new Map<string, CardRecord>()
  for (const original of originals) {
    if (!copiedIds.has(original._id)) continue
    const isTop = original === card
    const allChanges = { ...(changesToAll && { date: {}, ...changesToAll(original) }), ...(isTop && { rankOrder: undefined, ...changes }) }
    const copy = addCard({ ...contentOf(original, copiedUrls), ...allChanges }, isTop ? parent : copies.get(original.parent ?? ''))
    copyTags(original, copy)
    copies.set(original._id, copy)
  }
  return { copy: copies.get(card._id)!, copiedUrls }
}

/** Deletes a card with everything below it, and the comments, votes and other responses to these cards. Applicants are notified. */
export function removeCard(card: CardRecord) {
  for (const each of subtree(card)) {
    removeCommentsOf(each)
    setTags(each._id, [])
    marks.removeWhere({ target: each._id })
    votes.removeWhere({ card: each._id })
    rsvps.removeWhere({ card: each._id })
    taskReports.removeWhere({ activityId: each._id })
    // Otherwise people would wait for an answer, or come to a job that no longer exists.
    const applicants = applications.list({ posting: each._id, status: ['OPEN', 'ACCEPTED'] }).map(({ user }) => user)
    notify('DELETE', applicants, { card: each })
    applications.removeWhere({ posting: each._id })
    cardRoles.removeWhere({ card: each._id })
    removeWriters(each)
    cards.remove(each._id)
  }
}

const MIN_GAP = 1e-6

/** Places a card between two siblings. If there is no room between them, all siblings are renumbered. */
export function moveBetween(card: CardRecord, left: CardRecord | undefined, right: CardRecord | undefined) {
  if ([left?._id, right?._id].includes(card._id)) return { card, siblings: [] }
  ensure(
    [left, right].every((each) => !each || each.parent === card.parent),
    'These cards are in different places.',
  )
  const from = left?.rankOrder ?? 0
  const to = right ? (right.rankOrder ?? 0) : from + 2
  if (to - from > MIN_GAP) return { card: cards.update(card._id, { rankOrder: (from + to) / 2 }), siblings: [] }

  const others = cards.list({ parent: card.parent }, { order: 'rankOrder' }).filter(({ _id }) => _id !== card._id)
  const at = others.findIndex(({ _id }) => _id === right?._id)
  const siblings = others.toSpliced(at, 0, card).map(({ _id }, index) => cards.update(_id, { rankOrder: index + 1 }))
  return { card: cards.get(card._id)!, siblings }
}
