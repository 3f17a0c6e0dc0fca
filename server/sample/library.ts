import type { ContentCardUpdateInput } from 'qv-core/graphql/generated/schemaTypes'
import { DEFAULT_ENGAGEMENT } from '../card/card'
import { bookOf } from '../group/shelf'
import { cards } from '../store/records'
import { groupNamed } from './groups'
import type { Name } from './people'
import { DAY, idOf, runAs, type TimedAction } from './timeline'

interface Chapter extends Omit<ContentCardUpdateInput, 'title'> {
  title: string
}

interface Book {
  by: Name
  ago: number
  title: string
  /** The group that is the book's author, and on whose shelf it stands. */
  group?: string
  shelf?: string
  picture: string
  chapters: Chapter[]
}

const cover = (number: number) => `/images/defaults/cover_images/CoverPhoto-${number}.jpg`

const BOOKS: Book[] = [
  {
    by: 'ines',
    ago: 60 * DAY,
    title: 'A Field Guide to Soil',
    group: 'field-notes',
    picture: '/images/scenes/soil.jpg',
    chapters: [
      { title: 'Before you dig', prompt: 'What do you wish somebody had told you?' },
      { title: 'Reading a profile', prompt: 'Show us your hole in the ground' },
      { title: 'Acid, neutral, chalk' },
      { title: 'Worms and friends', prompt: 'Who lives in your compost?' },
      { title: 'A year of notes' },
    ],
  },
  {
    by: 'lena',
    ago: 58 * DAY,
    title: 'Welcome aboard',
    shelf: 'reading-room',
    picture: cover(16),
    chapters: [
      { title: 'First steps', description: 'Where the bread is, when the ferry goes, and whom to ask.' },
      { title: 'Good manners', description: 'Four of them. They fit on a postcard.' },
    ],
  },
  {
    by: 'yusuf',
    ago: 57 * DAY,
    title: 'The Commons Kitchen',
    shelf: 'reading-room',
    picture: '/images/scenes/bread.jpg',
    chapters: [
      { title: 'Bread', prompt: 'What came out of your oven?' },
      { title: 'Soup for forty', prompt: 'What fed everybody?' },
    ],
  },
  {
    by: 'samuel',
    ago: 56 * DAY,
    title: 'The Kite Workshop',
    shelf: 'reading-room',
    picture: '/images/scenes/kite-3.jpg',
    chapters: [
      { title: 'Things that fly', description: 'What you can build on the way.' },
      { title: 'Along the way', displayInNewsfeed: false },
      { title: 'Seen in the sky', prompt: 'What flew past you today?', displayInNewsfeed: false },
    ],
  },
]

const CHANNELS: [group: string, by: Name, chapter: Chapter][] = [
  ['harbour-commons', 'ruth', { title: 'Noticeboard', prompt: 'What should the harbour know?' }],
  ['harbour-commons', 'ruth', { title: 'Lost and found', prompt: 'What have you lost or found?' }],
  [
    'harbour-commons',
    'ruth',
    { title: 'A name for the ferry', prompt: 'What shall we paint on her bow?', filterTypes: ['top', 'vote', 'live'] },
  ],
  ['green-valley', 'ruth', { title: 'Between the bridges' }],
  ['river-commons', 'noor', { title: 'Spring clean-up', prompt: 'What did you find?' }],
  ['river-commons', 'noor', { title: 'Water levels' }],
  ['river-commons', 'noor', { title: 'Boats and gear', prompt: 'What broke, and what is fixed?' }],
  ['old-mill', 'samuel', { title: 'Workshop diary' }],
  ['bird-walks', 'greta', { title: 'Seen this week', prompt: 'Who flew by?' }],
  ['kayak-rangers', 'kofi', { title: 'Catch of the day' }],
  ['night-choir', 'mei', { title: 'Songs' }],
  ['kiln-house', 'samuel', { title: 'Fresh from the kiln', prompt: 'What came out in one piece?' }],
]

/** Sets how people can use a chapter and respond to its posts. */
const setUpChapter = (by: Name, url: string | null | undefined, chapter: Omit<Chapter, 'title'> = {}) =>
  runAs(by, 'updateCard', {
    input: {
      cardUrl: url,
      allowPostbox: true,
      engagementTypes: DEFAULT_ENGAGEMENT,
      filterTypes: ['live', 'top', 'az'],
      defaultFilter: 'live',
      ...chapter,
    },
  })

function createBook({ by, title, group: name, shelf, picture, chapters }: Book) {
  const group = name ? groupNamed(name) : undefined
  const author = { authorID: group?._id }
  const parentUrl = cards.get(group?.shelf)?.url ?? shelf!
  const [first, ...others] = chapters
  const book = cards.get(runAs(by, 'attachedBook', { input: { parentUrl, title, firstChapter: first?.title, ...author } })._id)!
  runAs(by, 'updateCard', { input: { cardUrl: book.url, mediaThumb: picture } })
  for (const chapter of others) runAs(by, 'attachedChapter', { input: { parentUrl: book.url, title: chapter.title, ...author } })
  for (const [index, { url }] of cards.list({ parent: book._id }, { order: 'rankOrder' }).entries()) setUpChapter(by, url, chapters[index])
}

function createChannel(groupName: string, by: Name, chapter: Chapter) {
  const book = bookOf(groupNamed(groupName), 'CHANNELS')!
  const channel = runAs(by, 'attachedChapter', { input: { parentUrl: book.url, title: chapter.title } })
  setUpChapter(by, cards.get(channel._id)?.url, chapter)
}

export const shelves: TimedAction[] = [
  {
    ago: 79 * DAY,
    run() {
      runAs('ruth', 'updateCard', { input: { cardUrl: 'quorvane', title: 'Harbour Library' } })
      runAs('ruth', 'attachedShelf', { input: { parentUrl: 'quorvane', url: 'reading-room', title: 'The Reading Room' } })
      for (const by of ['lena', 'yusuf', 'samuel'] as const)
        runAs('ruth', 'updateUserRoleForUrl', { url: 'reading-room', userId: idOf(by), role: 'manage' })
    },
  },
  {
    ago: 61 * DAY,
    run: () => runAs('ruth', 'moveCard', { cardUrl: cards.get(groupNamed('field-notes').shelf)!.url, newParentUrl: 'quorvane' }),
  },
  ...BOOKS.map((book) => ({ ago: book.ago, run: () => createBook(book) })),
  ...CHANNELS.map(([group, by, chapter], index) => ({ ago: 40 * DAY - index, run: () => createChannel(group, by, chapter) })),
]
