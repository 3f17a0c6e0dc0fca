import { createAccount } from '../account/accounts'
import { runMutation } from '../api/runMutation'
import { attachChapter } from '../card/attach'
import { addCard } from '../card/tree'
import { createGroup } from '../group/changes'
import { bookOf } from '../group/shelf'
import { setStanding } from '../group/standing'
import { personalFeedOf } from '../people/personalFeed'
import { transaction } from '../store/database'
import { type CardRecord, type UserRecord, users } from '../store/records'
import { idOf } from './timeline'

// A large community for benchmarks.

const PEOPLE = 2_000
const GROUPS = 200
const POSTS = 48_000
const COMMENTS = 40_000
const VOTES = 30_000
const CONVERSATIONS = 5_000
const MESSAGES_OF_LONGEST_CONVERSATION = 10_000

const DAY = 24 * 60 * 60 * 1000

const NAMES = 'Ada Ben Cleo Dan Eva Finn Gus Hana Ivo Jun Kira Leo Mila Nils Omar Pia Quinn Rosa Sami Tess Uma Vito Wren Yara'.split(' ')
/** A seeded random number generator, so that measurements can be compared. */
let state = 1
function chance(): number {
  state = (state * 48271) % 2147483647
  return state / 2147483647
}

/** With a weight above 1, the first items are picked more often. */
const oneOf = <Item>(list: readonly Item[], weight = 1): Item => list[Math.floor(chance() ** weight * list.length)]!

const SYLLABLES = 'ba ce do fi gu ha jo ka le mi no pa ri so ta vu we ya zo el in or um'.split(' ')
const inventWord = (length: number) => Array.from({ length }, () => oneOf(SYLLABLES)).join('')

/** As in any language, a few words are frequent and most are rare. */
const WORDS = [
  ...Array.from({ length: 200 }, () => inventWord(1 + Math.floor(chance() * 2))),
  ...`river boat garden morning bread market bridge school winter lamp window letter stone field apple song wheel harbour tide
  evening ladder kettle rain train ticket mountain blanket pepper violin corner`.split(/\s+/),
  ...Array.from({ length: 5000 }, () => inventWord(2 + Math.floor(chance() * 3))),
]

const words = (count: number) => Array.from({ length: count }, () => oneOf(WORDS, 3)).join(' ')
const sentence = (count: number) => words(count).replace(/^./, (character) => character.toUpperCase())
const text = () => Array.from({ length: 1 + Math.floor(chance() * 6) }, () => `${sentence(6 + Math.floor(chance() * 12))}.`).join(' ')

/** Writes in batches: one transaction would need too much memory, and one per record too much time. */
function times(count: number, work: (index: number) => void) {
  const BATCH_SIZE = 1000
  for (let start = 0; start < count; start += BATCH_SIZE)
    transaction(() => {
      for (let index = start; index < Math.min(start + BATCH_SIZE, count); index++) work(index)
    })
}

function createAccounts(count: number): UserRecord[] {
  const people: UserRecord[] = []
  times(count, (index) => {
    const full_name = `${oneOf(NAMES)} ${sentence(1)}`
    people.push(createAccount({ type: 'normal', username: `person-${index}`, profile: { full_name, short_bio: `${sentence(5)}.` } }))
  })
  return people
}

interface FilledGroup {
  members: UserRecord[]
  channels: CardRecord[]
}

const LEVELS = ['public', 'private', 'private', 'secret'] as const

function createFilledGroup(index: number, people: UserRecord[]): FilledGroup {
  const founder = oneOf(people)
  const settings = { protectionLevel: LEVELS[index % LEVELS.length], groupChatroom: index % 4 === 0 }
  const group = createGroup(founder, { name: `${sentence(2)} ${index + 1}`, summary: `${sentence(6)}.`, settings })
  // A few groups are large, most are small. In a larger community, people don't belong to more groups.
  const size = Math.ceil((Math.min(people.length, PEOPLE) / 4) * chance() ** 3) + 5
  const members = new Set([founder, users.get(idOf('alma'))!])
  if (index % 10 > 0) members.delete(users.get(idOf('alma'))!)
  while (members.size < size) members.add(oneOf(people))
  for (const { _id } of members) if (_id !== founder._id) setStanding(group, _id, 'member')
  const book = bookOf(group, 'CHANNELS')!
  const channels = [1, 2, 3, 4].map(() => attachChapter(founder, { parentUrl: book.url, title: sentence(2) }))
  return { members: [...members], channels }
}

const PICTURES = 41

function createPost(people: UserRecord[], groups: FilledGroup[]): { card: CardRecord; readers: UserRecord[] } {
  const { members, channels } = oneOf(groups, 2)
  const isOwn = chance() < 0.2
  const author = oneOf(isOwn ? people : members)
  const thumb = chance() < 0.4 ? `/images/defaults/cover_images/CoverPhoto-${1 + Math.floor(chance() * PICTURES)}.jpg` : undefined
  const publish = new Date(Date.now() - chance() ** 2 * 365 * DAY).toISOString()
  const card = addCard(
    { type: thumb ? 'image' : 'text', title: sentence(4), body: text(), author: author._id, media: { thumb }, date: { publish } },
    isOwn ? personalFeedOf(author)! : oneOf(channels, 2),
  )
  return { card, readers: isOwn ? people : members }
}

function createConversation(people: UserRecord[], index: number) {
  // One person has many conversations, to measure a full inbox.
  const one = index % 20 === 0 ? idOf('alma') : oneOf(people)._id
  const other = oneOf(people)._id
  if (one === other) return
  const threadId = runMutation(one, 'createMessageThread', { input: { participants: [other] } })._id
  for (let line = 0; line < 1 + chance() * 8; line++)
    runMutation(line % 2 ? other : one, 'addMessage', { input: { threadId, text: text() } })
}

function createLongConversation(people: UserRecord[], count: number) {
  const participants = [idOf('alma'), ...people.slice(0, 8).map(({ _id }) => _id)]
  const threadId = runMutation(idOf('alma'), 'createMessageThread', { input: { participants, displayName: 'The long one' } })._id
  times(count, () => runMutation(oneOf(participants), 'addMessage', { input: { threadId, text: text() } }))
}

/** Adds the crowd to the sample data, unless it is there already. With a size of 0.1, it is a tenth as large. */
export function fillWithCrowd(size: number): boolean {
  if (users.first({ username: 'person-0' })) return false
  const count = (whole: number) => Math.ceil(whole * size)
  const logStep = (name: string) => console.log(`${new Date().toLocaleTimeString('en')} ${name}`)
  logStep('People')
  const people = createAccounts(count(PEOPLE))
  logStep('Groups')
  const groups: FilledGroup[] = []
  times(count(GROUPS), (index) => groups.push(createFilledGroup(index, people)))
  logStep('Posts')
  const posts: ReturnType<typeof createPost>[] = []
  times(count(POSTS), () => posts.push(createPost(people, groups)))
  logStep('Comments')
  times(count(COMMENTS), () => {
    const { card, readers } = oneOf(posts)
    runMutation(oneOf(readers)._id, 'addComment', { input: { streamId: card._id, body: text() } })
  })
  logStep('Votes')
  times(count(VOTES), () => {
    const { card, readers } = oneOf(posts)
    runMutation(oneOf(readers)._id, 'addCardVote', { input: { cardId: card._id, type: 'SENTIMENT', positive: chance() < 0.9 } })
  })
  logStep('Conversations')
  times(count(CONVERSATIONS), (index) => createConversation(people, index))
  createLongConversation(people, count(MESSAGES_OF_LONGEST_CONVERSATION))
  logStep('Done')
  return true
}
