import { isContainer } from '../card/card'
import { comments } from '../conversation/comment'
import { messages } from '../conversation/thread'
import { plainText } from '../plainText'
import { type CardRecord, cards, groups, users } from '../records'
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

keepIndexed(users, ['profile', 'username'], ({ profile, username }) => [
  { kind: 'USER', name: `${profile.full_name ?? ''} ${username ?? ''}`, text: plainText(profile.short_bio) },
])

keepIndexed(groups, ['profile', 'username', 'isTemplate'], ({ profile, username, isTemplate }) =>
  isTemplate ? [] : [{ kind: 'GROUP', name: `${profile.full_name ?? ''} ${username}`, text: plainText(profile.short_bio) }],
)

function entriesOfCard(card: CardRecord): Entry[] {
  const { type, title, shortTitle, body, description, prompt, shelf, group, thread, isTemplate, isArchived } = card
  if (thread || isTemplate || isArchived || type === 'formspec') return []
  const places = [shelf, group]
  const content: Entry = {
    kind: type === 'chapter' ? 'CHAPTER' : isContainer(card) ? 'COLLECTION' : 'POST',
    places,
    name: `${title ?? ''} ${shortTitle ?? ''}`,
    text: `${plainText(description)} ${plainText(body)}`,
  }
  return type === 'chapter' && prompt ? [content, { kind: 'PROMPT', places, name: plainText(prompt) }] : [content]
}

keepIndexed(
  cards,
  ['type', 'title', 'shortTitle', 'body', 'description', 'prompt', 'shelf', 'group', 'isTemplate', 'isArchived'],
  entriesOfCard,
)

keepIndexed(comments, ['body'], ({ stream, body }) => {
  const card = cards.get(stream)
  return [{ kind: 'COMMENT', places: [card?.shelf, card?.group], text: plainText(body) }]
})

keepIndexed(messages, ['text'], ({ thread, text }) => [{ kind: 'MESSAGE', places: [thread], text: plainText(text) }])
