import { isContainer } from '../card/card'
import { type CommentRecord, comments } from '../conversation/comment'
import { messages } from '../conversation/thread'
import { plainText } from '../plainText'
import { type CardRecord, cards, feedUrlOf, type GroupRecord, groups, type UserRecord, users } from '../records'
import type { Collection, Stored } from '../store/collection'
import { type Entry, fillWith, indexRecord } from './searchIndex'

/** Keeps the index in step with a collection; only a change of the members in `depends` matters to it. */
function keepIndexed<Item extends Stored>(collection: Collection<Item>, depends: (keyof Item)[], entriesOf: (item: Item) => Entry[]) {
  collection.watch((after, before) => {
    if (after && before && depends.every((member) => after[member] === before[member])) return
    indexRecord((after ?? before)!._id, after ? entriesOf(after) : [])
  })
  fillWith(() => {
    for (const item of collection.list()) indexRecord(item._id, entriesOf(item))
  })
}

/** What everybody may read about a person or a group, besides its name. */
export const openBio = (record: UserRecord | GroupRecord) => {
  const level = 'settings' in record ? record.settings.protectionLevel : (record.profile.protectionLevel ?? 'public')
  return level === 'public' ? plainText(record.profile.short_bio) : ''
}

keepIndexed(users, ['profile', 'username'], (user) => [
  { kind: 'USER', name: user.profile.full_name, names: [user.username], text: openBio(user) },
])

keepIndexed(groups, ['profile', 'username', 'settings', 'isTemplate'], (group) =>
  group.isTemplate ? [] : [{ kind: 'GROUP', name: group.profile.full_name, names: [group.username], text: openBio(group) }],
)

/** A person's feed and a group's shelf bear the name of whom they belong to, who is found already. */
const standsFor = ({ type, url, author, group }: CardRecord) =>
  url.startsWith('system-') || (type === 'shelf' && group) || (author && url === feedUrlOf(author))

function entriesOfCard(card: CardRecord): Entry[] {
  const { type, title, shortTitle, body, description, prompt, shelf, group, thread, isTemplate, isArchived } = card
  if (thread || isTemplate || isArchived || type === 'formspec' || standsFor(card)) return []
  const places = [shelf, group]
  const content: Entry = {
    kind: type === 'chapter' ? 'CHAPTER' : isContainer(card) ? 'COLLECTION' : 'POST',
    places,
    name: title,
    names: [shortTitle],
    text: `${plainText(description)} ${plainText(body)}`,
  }
  return type === 'chapter' && prompt ? [content, { kind: 'PROMPT', places, name: plainText(prompt) }] : [content]
}

keepIndexed(
  cards,
  ['type', 'title', 'shortTitle', 'body', 'description', 'prompt', 'shelf', 'group', 'isTemplate', 'isArchived'],
  entriesOfCard,
)

const entriesOfComment = ({ stream, body }: CommentRecord): Entry[] => {
  const card = cards.get(stream)
  return [{ kind: 'COMMENT', places: [card?.shelf, card?.group], text: plainText(body) }]
}

keepIndexed(comments, ['body'], entriesOfComment)

// Comments move with their card.
cards.watch((after, before) => {
  if (!after || !before || after.shelf === before.shelf) return
  for (const comment of comments.list({ stream: after._id })) indexRecord(comment._id, entriesOfComment(comment))
})

keepIndexed(messages, ['text'], ({ thread, text }) => [{ kind: 'MESSAGE', places: [thread], text: plainText(text) }])
