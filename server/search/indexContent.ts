import { isDeepStrictEqual } from 'node:util'
import { isContainer } from '../card/card'
import { CARD_TEXT_NAMES } from '../card/inputFields'
import { labelsOf, onLabelsChanged } from '../card/tags'
import { type CommentRecord, comments } from '../conversation/commentRecords'
import { messages } from '../conversation/threadRecords'
import { plainText } from '../input/plainText'
import { postOf } from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import type { Collection, Stored } from '../store/collection'
import { afterCommit, transaction } from '../store/database'
import { type CardRecord, cards, feedUrl, type GroupRecord, groups, type UserRecord, users } from '../store/records'
import { type Entry, fillWith, indexRecord } from './searchIndex'

/** Updates the index whenever the searchable content of a collection changes. */
function indexCollection<Item extends Stored>(collection: Collection<Item>, entriesOf: (item: Item) => Entry[]) {
  collection.watch((after, before) => {
    const entries = after ? entriesOf(after) : []
    if (entries.length > 0 && before && isDeepStrictEqual(entries, entriesOf(before))) return
    indexRecord((after ?? before)!._id, entries)
  })
  fillWith(() => {
    for (const item of collection.all()) indexRecord(item._id, entriesOf(item))
  })
}

/** The short bio of a person or group, if it is public. */
export const publicBio = (record: UserRecord | GroupRecord) => {
  const level = 'settings' in record ? record.settings.protectionLevel : (record.profile.protectionLevel ?? 'public')
  return level === 'public' ? plainText(record.profile.short_bio) : ''
}

// Usernames aren't indexed: they are made from the name at the sign-up, so they would lead from an old name to the new one.
indexCollection(users, (user) => [{ kind: 'USER', name: user.profile.full_name, text: publicBio(user) }])

indexCollection(groups, (group) =>
  group.isTemplate ? [] : [{ kind: 'GROUP', name: group.profile.full_name, names: [group.username], text: publicBio(group) }],
)

/** Personal feeds and the shelves of groups have the name of their owner, who is in the index already. */
const isNamedAfterOwner = ({ type, url, author, group }: CardRecord) =>
  url.startsWith('system-') || (type === 'shelf' && group) || (author && url === feedUrl(author))

/** The cards that a post displays as its parts, without a posting's tasks: only accepted applicants can see those. */
function visibleParts({ _id, type }: CardRecord): CardRecord[] {
  if (type !== 'mobilization') return []
  const parts = cards.list({ parent: _id, type: ['pledge', 'posting'] })
  return parts.flatMap((card) => (card.type === 'pledge' ? cards.list({ parent: card._id, type: 'task' }) : card))
}

/** The texts of a card without its title. */
export const textsOfCard = (card: CardRecord) =>
  Object.fromEntries(CARD_TEXT_NAMES.map((name) => [name, plainText([card[name]].flat().join(' '))]))

/** How much of the texts of all parts of a post is indexed, in characters. It is read again at each change of the post or a part. */
const MAX_PARTS_LENGTH = 50_000

function entriesOfCard(card: CardRecord): Entry[] {
  const { type, title, shortTitle, prompt, shelf, group, thread, isTemplate, isArchived } = card
  if (thread || isTemplate || isArchived || type === 'formspec' || isNamedAfterOwner(card) || postOf(card) !== card) return []
  const parts = visibleParts(card)
  const containers = [shelf, group]
  const content: Entry = {
    kind: type === 'chapter' ? 'CHAPTER' : isContainer(card) ? 'COLLECTION' : 'POST',
    containers,
    name: title,
    names: [shortTitle, ...labelsOf(card._id), ...parts.map((each) => each.title)],
    text: [
      ...Object.values(textsOfCard(card)),
      ...parts.map(({ body }) => plainText(body?.slice(0, MAX_PARTS_LENGTH / parts.length))),
    ].join(' '),
  }
  return type === 'chapter' && prompt ? [content, { kind: 'PROMPT', containers, name: plainText(prompt) }] : [content]
}

indexCollection(cards, entriesOfCard)

const updateIndex = defineJob('updateIndex', (_: object, id) => {
  const [card, comment] = [cards.get(id), comments.get(id)]
  if (card) indexRecord(id, entriesOfCard(card))
  if (comment) indexRecord(id, entriesOfComment(comment))
})

/**
 * Ids of cards whose parts or tags have changed, and of comments whose card was moved. Each is indexed once, however many changes a mutation
 * makes.
 */
const outdated = new Set<string>()

function indexAfterCommit(id: string) {
  outdated.add(id)
  afterCommit(() => {
    const ids = [...outdated]
    outdated.clear()
    if (ids.length > 0) transaction(() => updateIndex({}, ids))
  })
}

// Posts can also be found by the texts of their parts.
cards.watch((after, before) => {
  const part = (after ?? before)!
  const post = postOf(part)
  if (post !== part) indexAfterCommit(post._id)
})

onLabelsChanged(indexAfterCommit)

const entriesOfComment = ({ stream, body }: CommentRecord): Entry[] => {
  const card = cards.get(stream)
  return [{ kind: 'COMMENT', containers: [card?.shelf, card?.group], text: plainText(body) }]
}

indexCollection(comments, entriesOfComment)

// Comments are indexed with the shelf of their card, so index them again when the card moves.
cards.watch((after, before) => {
  if (!after || !before || after.shelf === before.shelf) return
  for (const { _id } of comments.list({ stream: after._id })) indexAfterCommit(_id)
})

indexCollection(messages, ({ thread, text }) => [{ kind: 'MESSAGE', containers: [thread], text: plainText(text) }])
