import type { ContentCardInput } from 'qv-core/graphql/generated/schemaTypes'
import { DEFAULT_ENGAGEMENT } from '../card/card'
import { storeFile, urlOfFile } from '../files/fileStore'
import { dashboardOf } from '../group/shelf'
import { notifications } from '../notification/notificationRecords'
import { cards } from '../store/records'
import { groupNamed } from './groups'
import { EVERYBODY, type Name } from './people'
import { DAY, idOf, runAs, type TimedAction } from './timeline'

interface Comment {
  by: Name
  /** How many hours ago. */
  ago: number
  text: string
  replies?: Comment[]
}

export interface Post extends Omit<ContentCardInput, 'parentUrl'> {
  by: Name
  /** The `url` of the chapter, or a function that finds it. */
  in: string | (() => string)
  ago: number
  likes?: Name[]
  comments?: Comment[]
}

const createComment = (card: () => string, { by, ago, text, replies = [] }: Comment, parent?: () => string): TimedAction[] => {
  let commentId = ''
  return [
    {
      ago,
      run() {
        commentId = runAs(by, 'addComment', { input: { streamId: card(), body: text, parentId: parent?.() } })._id
      },
    },
    ...replies.flatMap((reply) => createComment(card, reply, () => commentId)),
  ]
}

/** A post with its comments and votes. */
export function createPost({ by, in: parent, ago, likes = [], comments = [], ...input }: Post): TimedAction[] {
  let card = ''
  const like = (name: Name) => runAs(name, 'addCardVote', { input: { cardId: card, type: 'SENTIMENT', positive: true } })
  return [
    {
      ago,
      run() {
        card = runAs(by, 'attachedCard', {
          input: { type: 'text', ...input, parentUrl: typeof parent === 'string' ? parent : parent() },
        })._id
      },
    },
    ...likes
      .filter((name) => name !== by)
      .map((name, position) => ({ ago: ago * (1 - (position + 1) / (likes.length + 2)), run: () => like(name) })),
    ...comments.flatMap((comment) => createComment(() => card, comment)),
  ]
}

const cover = (number: number) => `/images/defaults/cover_images/CoverPhoto-${number}.jpg`
const scene = (name: string) => `/images/scenes/${name}.jpg`
const gallery = (...urls: string[]) => ({
  type: 'image',
  mediaThumb: urls[0],
  aliases: urls.map((url) => ({ url, type: 'alias_image', thumb: '' })),
})

const RIVER: Name[] = ['kofi', 'alma', 'greta', 'tomas', 'ines', 'priya', 'yusuf', 'samuel', 'lena', 'ruth']

const POSTS: Post[] = [
  {
    by: 'noor',
    in: 'spring-clean-up',
    ago: 2,
    type: 'image',
    title: 'We planted 212 alders today',
    body: 'The east bank is done. Thirty-four people, one very patient dog, and the first kingfisher of the year. Next Saturday we start on the old mill.',
    mediaThumb: cover(40),
    likes: RIVER,
    comments: [
      {
        by: 'greta',
        ago: 1.8,
        text: 'Two kingfishers. The second one was behind you while you took the picture.',
        replies: [{ by: 'noor', ago: 1.7, text: 'Of course it was.' }],
      },
      { by: 'kofi', ago: 1.5, text: 'My back says 212. My back may be exaggerating.' },
      {
        by: 'yusuf',
        ago: 1.2,
        text: 'There is half a pot of lentil soup left, if anybody is still out there.',
        replies: [
          { by: 'priya', ago: 1.1, text: 'On my way. Do you need the pot back tonight?' },
          { by: 'yusuf', ago: 1, text: 'Tomorrow is fine. The school has another one.' },
        ],
      },
      { by: 'alma', ago: 0.8, text: 'The dog is called Biscuit and would like it to be known that he dug eleven of the holes.' },
      { by: 'tomas', ago: 0.5, text: 'Please leave the stakes in until the leaves are out. I measured the wind up there.' },
    ],
  },
  {
    by: 'tomas',
    in: 'acid-neutral-chalk',
    ago: 5,
    body: 'Does anybody have the pH table from last autumn? I would like to compare it with what we measured on Tuesday.',
    likes: ['ines', 'samuel', 'greta', 'lena'],
    comments: [
      {
        by: 'ines',
        ago: 4.5,
        text: 'It is in “A year of notes”. The column that says *maybe* is mine.',
        replies: [{ by: 'tomas', ago: 4.2, text: 'Found it. The maybe was right.' }],
      },
      { by: 'samuel', ago: 3.5, text: 'If one of you ends up with clay that is too heavy for beans, I am interested.' },
      { by: 'lena', ago: 3, text: 'The library has a printed copy too, with coffee on page two.' },
    ],
  },
  {
    by: 'ines',
    in: 'acid-neutral-chalk',
    ago: 27,
    type: 'image',
    title: 'How to take a sample that tells the truth',
    body: "Five spots, one bucket, and patience. I wrote down what went wrong for me the first three times, so that it needn't for you.\n\n1. Scrape the surface away. Leaves tell you about trees, not about soil.\n2. Go as deep as your hand is long.\n3. Mix, then take a cupful. **Not** the other way round.",
    mediaThumb: cover(20),
    likes: ['tomas', 'alma', 'yusuf', 'lena', 'greta', 'samuel'],
    comments: [
      { by: 'yusuf', ago: 25, text: 'The school garden has been lying to me for years. Thank you.' },
      {
        by: 'alma',
        ago: 24,
        text: 'Does the bucket have to be clean?',
        replies: [{ by: 'ines', ago: 23.5, text: 'That was mistake number two.' }],
      },
    ],
  },
  {
    by: 'jonas',
    in: 'noticeboard',
    ago: 21,
    title: 'Hello from the blue house',
    body: 'I moved in on Thursday with a bicycle, a cello and four boxes that all say *kitchen*. Which of you bakes the bread that the whole street smells of?',
    likes: ['alma', 'ruth', 'mei', 'lena', 'greta', 'kofi', 'yusuf', 'samuel'],
    comments: [
      {
        by: 'alma',
        ago: 20,
        text: 'Guilty. Wednesdays and Saturdays, back door, bring a bag.',
        replies: [{ by: 'jonas', ago: 19, text: 'I will bring all my bags.' }],
      },
      { by: 'mei', ago: 18, text: 'Did you say cello?' },
      { by: 'ruth', ago: 12, text: 'Welcome! The key for the bicycle shed hangs in the harbour house. Ask for the green one.' },
    ],
  },
  {
    by: 'greta',
    in: 'seen-this-week',
    ago: 30,
    type: 'image',
    title: 'He is back',
    body: 'Below the willow, ten past eight. He sat still for as long as it takes to drink a cup of tea, which is to say that mine went cold.',
    mediaThumb: scene('kingfisher'),
    likes: ['noor', 'alma', 'priya', 'lena', 'kofi', 'ruth'],
    comments: [{ by: 'priya', ago: 28, text: 'I have paddled past that willow every Sunday for a year and seen a plastic bag.' }],
  },
  {
    by: 'priya',
    in: 'water-levels',
    ago: 34,
    title: 'A hand lower than last week',
    body: '|    | Mill | Willow | Ferry |\n|----|----|----|----|\n| Monday | 1.42 m | 1.10 m | 2.05 m |\n| Wednesday | 1.37 m | 1.06 m | 2.04 m |\n| Today | 1.31 m | 1.01 m | 2.04 m |\n\nThe mill side is open for small boats again. Mind the stones below the second arch.',
    likes: ['noor', 'kofi', 'alma'],
    comments: [{ by: 'kofi', ago: 32, text: 'I minded them. They are still there.' }],
  },
  {
    by: 'alma',
    in: () => `feed-${idOf('alma')}`,
    ago: 44,
    type: 'image',
    title: 'Rye, finally',
    body: 'Nineteen loaves that could have held a door open, and then this one. The trick was to stop looking at it.',
    mediaThumb: scene('bread'),
    likes: ['yusuf', 'noor', 'jonas', 'mei', 'kofi', 'ines'],
    comments: [
      { by: 'yusuf', ago: 42, text: 'How warm was your kitchen?', replies: [{ by: 'alma', ago: 41, text: 'Cold enough for a scarf.' }] },
      { by: 'noor', ago: 20, text: 'Confirmed. There is none left to prove it.' },
    ],
  },
  {
    by: 'kofi',
    in: 'catch-of-the-day',
    ago: 50,
    ...gallery(scene('kayaks'), cover(1), cover(26)),
    title: 'Eleven bottles, two balls, one garden chair',
    body: 'The chair is white and sound. If it is yours, it has had a lovely trip.',
    likes: ['priya', 'noor', 'alma'],
    comments: [{ by: 'noor', ago: 47, text: "That is the ferry captain's. He has been standing for a week." }],
  },
  {
    by: 'noor',
    in: 'spring-clean-up',
    ago: 74,
    type: 'link',
    title: 'Why alders, of all trees',
    body: 'For everybody who asked on Saturday with a spade in hand.',
    link: 'https://en.wikipedia.org/wiki/Alder',
    linkTitle: 'Alder',
    description: 'Alders stand with their feet in the water, hold the bank with their roots, and feed the soil around them.',
    mediaThumb: scene('saplings'),
    likes: ['tomas', 'greta', 'lena'],
  },
  {
    by: 'samuel',
    in: 'workshop-diary',
    ago: 80,
    type: 'image',
    title: 'Day 112: the wheel moves',
    body: 'A hand’s breadth, by hand, and it groaned like my uncle getting out of a chair. But it moved.',
    mediaThumb: scene('mill'),
    likes: ['noor', 'alma', 'yusuf'],
    comments: [{ by: 'alma', ago: 78, text: 'I heard it from the bakery. I thought it was the ferry.' }],
  },
  {
    by: 'yusuf',
    in: 'soup-for-forty',
    ago: 98,
    type: 'blog',
    title: 'Lentil soup for people who have been planting trees',
    mediaThumb: cover(38),
    body: '## You need\n\n* 4 kg of red lentils\n* 30 onions and somebody who does not cry easily\n* 6 heads of garlic\n* 2 kg of carrots, 1 bunch of thyme, 12 lemons\n* a pot that you can sit in\n\n## What you do\n\nSlice the onions and let them go golden in **more oil than you think is decent**. That takes forty minutes, and there is no way round it. Then the garlic, the carrots, the lentils, and hot water until it looks like far too much.\n\nAn hour later it won’t be. Lemon at the very end, for each bowl.\n\n> Salt it three times: in the beginning for the onions, in the middle for the lentils, at the end for the people.',
    likes: ['alma', 'noor', 'ines', 'lena', 'kofi', 'ruth', 'greta'],
    comments: [{ by: 'lena', ago: 90, text: 'I made a tenth of it. It fed four, and a neighbour who followed the smell.' }],
  },
  {
    by: 'tomas',
    in: 'a-year-of-notes',
    ago: 120,
    type: 'research',
    title: 'Do alder roots slow a river down?',
    body: 'A short paper that changed how deep we plant.',
    mediaThumb: cover(35),
    link: 'https://journal.greenvalley.example/alder-roots',
    meta: [
      { name: 'journalName', value: 'Riverbank Letters' },
      { name: 'publicationType', value: 'Article' },
      { name: 'abstract', value: 'On nine banks with young alders the water lost a fifth less soil than on bare ones within two winters.' },
      { name: 'authors', values: ['R. Lind', 'A. Okoye'] },
      { name: 'tags', values: ['rivers', 'trees'] },
    ],
    likes: ['ines', 'greta'],
  },
  {
    by: 'ruth',
    in: 'noticeboard',
    ago: 126,
    title: 'The ferry runs until ten this week',
    body: 'Thursday to Saturday, because of the concert on the quay. The last one waits for the choir, and the choir has promised not to sing an encore.',
    likes: ['mei', 'greta', 'alma'],
    comments: [{ by: 'mei', ago: 122, text: 'We promised nothing about the ferry itself.' }],
  },
  {
    by: 'samuel',
    in: 'lost-and-found',
    ago: 150,
    title: 'One red mitten, left hand',
    body: 'Found on the third bollard, pointing north. It is drying on my kiln and looks happy there.',
    likes: ['lena', 'ruth'],
    comments: [{ by: 'lena', ago: 140, text: 'That is Mika’s! The right one has been asking for it.' }],
  },
  {
    by: 'ines',
    in: 'reading-a-profile',
    ago: 170,
    type: 'image',
    title: 'Seven layers in one hole',
    body: 'From the top: leaves, crumbs, roots, worms, an old path, river sand, and a spoon from 1931.',
    mediaThumb: scene('soil'),
    likes: ['tomas', 'samuel', 'lena', 'greta'],
  },
  {
    by: 'greta',
    in: 'worms-and-friends',
    ago: 190,
    title: 'One spade, eleven worms',
    body: 'That is a good number. Under five, feed your soil. Over twenty, put up a sign and sell tickets.',
    likes: ['ines', 'tomas', 'yusuf'],
  },
  {
    by: 'ines',
    in: 'before-you-dig',
    ago: 220,
    title: 'Ask first, and other dull advice that saved my spade',
    body: '* Ask where the water pipe runs.\n* Ask where the *old* water pipe runs.\n* Dig with the sun behind you.\n* Put the turf back the way it lay. It remembers.',
    likes: ['alma', 'tomas'],
  },
  {
    by: 'samuel',
    in: 'fresh-from-the-kiln',
    ago: 100,
    type: 'image',
    title: 'Forty-one out of forty-three',
    body: 'We do not speak of the other two. The blue is Inês’s river sand.',
    mediaThumb: scene('pots'),
    likes: ['ines', 'lena'],
  },
  {
    by: 'mei',
    in: 'songs',
    ago: 60,
    type: 'image',
    title: 'Friday on the quay',
    body: 'Dark coats, warm socks, first verse by heart. If you forget the second one, look at Greta.',
    mediaThumb: scene('lanterns'),
    likes: ['alma', 'greta', 'kofi', 'ruth'],
    comments: [{ by: 'greta', ago: 55, text: 'I shall look at Mei.' }],
  },
  {
    by: 'lena',
    in: 'first-steps',
    ago: 55 * DAY,
    title: 'Your first week',
    body: '1. Say hello on the **Noticeboard**. Somebody will tell you where the good bread is.\n2. Take the ferry once there and back, for no reason.\n3. Borrow a book. You don’t need a card, you need a name.\n4. On Saturday, come down to the river.',
    likes: ['ruth', 'alma'],
  },
  {
    by: 'lena',
    in: 'good-manners',
    ago: 54 * DAY,
    title: 'Four good manners',
    body: 'Ask before you post a picture of somebody. Answer the newcomer first. Say what you saw, not what you heard. Bring the wheelbarrow back.',
    likes: ['ruth'],
  },
]

const dashboard = (group: string, subtype: 'DASHBOARD' | 'PUBLIC_DASHBOARD') => () => dashboardOf(groupNamed(group), subtype)!.url

/** The posts on the dashboards of groups, for members or for everybody. */
const DASHBOARDS: Post[] = [
  {
    by: 'ruth',
    in: dashboard('harbour-commons', 'PUBLIC_DASHBOARD'),
    ago: 38 * DAY,
    type: 'linktile',
    title: 'Good places to begin',
    aliases: [
      { url: 'welcome-aboard', type: 'book', title: 'Welcome aboard', color: '', thumb: cover(16) },
      { url: 'noticeboard', type: 'chapter', title: 'Noticeboard', color: '', thumb: cover(6) },
      { url: 'the-commons-kitchen', type: 'book', title: 'The Commons Kitchen', color: '', thumb: scene('bread') },
      { url: 'a-field-guide-to-soil', type: 'book', title: 'A Field Guide to Soil', color: '', thumb: scene('soil') },
    ],
  },
  {
    by: 'noor',
    in: dashboard('river-commons', 'DASHBOARD'),
    ago: 37 * DAY,
    title: 'Every second Saturday, nine o’clock, boat shed',
    body: 'Bring boots and something to drink. Gloves, spades and soup are there.\n\nIf it rains we start at nine as well. The river does.',
    likes: ['kofi', 'priya'],
  },
  {
    by: 'noor',
    in: dashboard('river-commons', 'PUBLIC_DASHBOARD'),
    ago: 37 * DAY,
    type: 'image',
    title: 'Nine kilometres, and you',
    body: 'We plant, mend, count and carry. Nobody has to know anything, and everybody knows something after the first morning.',
    mediaThumb: scene('saplings'),
  },
  {
    by: 'samuel',
    in: dashboard('kiln-house', 'PUBLIC_DASHBOARD'),
    ago: 36 * DAY,
    type: 'image',
    title: 'A bench, a wheel and your name on a hook',
    body: 'With a key of your own you come whenever you like. With a day at the wheel you find out whether you want one.',
    mediaThumb: scene('pots'),
  },
]

/** Suggestions for the ferry's name. People vote on the posts of this chapter in the voting booth on the noticeboard. */
const FERRY_NAMES: [Name, string, string, Name[]][] = [
  ['greta', 'Kittiwake', 'She leans into the wind just like one.', ['noor', 'alma', 'lena', 'priya', 'kofi']],
  ['kofi', 'Nearly There', 'It is what everybody says, every single time.', ['alma', 'yusuf', 'samuel', 'mei', 'ruth', 'noor']],
  ['mei', 'Andante', 'At a walking pace, and proud of it.', ['greta', 'priya']],
  ['yusuf', 'Aunt Rosa', 'She brings people home and never asks where they have been.', ['lena', 'ines', 'tomas', 'greta']],
]

const votingBooth: Post = {
  by: 'ruth',
  in: 'noticeboard',
  ago: 8 * DAY,
  type: 'votegallery',
  title: 'What shall we call the new ferry?',
  body: 'The paint is ordered. Vote until Sunday.',
  aliases: [{ url: 'a-name-for-the-ferry', type: 'chapter', title: 'A name for the ferry', color: '' }],
}

export const posts: TimedAction[] = [
  ...POSTS,
  ...DASHBOARDS.map((post) => ({ ...post, engagementTypes: post.type === 'linktile' ? [] : DEFAULT_ENGAGEMENT })),
  votingBooth,
  ...FERRY_NAMES.map(
    ([by, title, body, likes], index): Post => ({ by, in: 'a-name-for-the-ferry', ago: 160 - index * 9, title, body, likes }),
  ),
].flatMap(createPost)

const PH_VALUES = `pH values, last autumn

Bed          September  October  November  Sure?
Beans        6.4        6.5      6.4       yes
Potatoes     5.8        5.7      5.9       yes
By the wall  7.6        7.9      7.7       yes
Compost      6.9        7.0      7.4       maybe
`

/** A post with a real file. */
export async function createFilePost(): Promise<TimedAction[]> {
  const file = await storeFile('ph-values-last-autumn.txt', 'text/plain', Buffer.from(PH_VALUES), null)
  const link = { link: urlOfFile(file), linkTitle: 'pH values, last autumn' }
  return createPost({
    by: 'ines',
    in: 'a-year-of-notes',
    ago: 35 * DAY,
    type: 'document',
    title: 'Four beds, three months',
    ...link,
    body: 'For comparing in spring. Yes means that I measured twice.',
    likes: ['tomas'],
  })
}

const BOOKMARKS = {
  alma: ['how-to-take-a-sample-that-tells-the-truth', 'lentil-soup-for-people-who-have-been-planting-trees'],
  noor: ['he-is-back'],
}

/** Bookmarks, follows and tags. */
export const habitActions: TimedAction[] = [
  ...Object.entries(BOOKMARKS).flatMap(([name, urls]) =>
    urls.map((cardUrl) => ({ ago: 1, run: () => runAs(name as Name, 'bookmarkCard', { cardUrl }) })),
  ),
  ...EVERYBODY.map((name) => ({ ago: name === 'jonas' ? 60 : 39 * DAY, run: () => runAs(name, 'followCard', { url: 'noticeboard' }) })),
  { ago: 39 * DAY, run: () => runAs('alma', 'followCard', { url: 'acid-neutral-chalk' }) },
  {
    ago: 36 * DAY,
    run: () => runAs('noor', 'subscribeGroupToContent', { groupId: groupNamed('river-commons')._id, urls: ['a-field-guide-to-soil'] }),
  },
  { ago: 5 * DAY, run: () => runAs('alma', 'markCardsReadForLoggedInUser', { cardIds: cards.list().map(({ _id }) => _id) }) },
  {
    ago: 20,
    run: () => runAs('alma', 'markNotificationsRead', { read: notifications.list({ user: idOf('alma') }).map(({ _id }) => _id) }),
  },
  ...Object.entries({ Birds: ['he-is-back'], 'How to': ['how-to-take-a-sample-that-tells-the-truth'] }).map(([label, urls]) => ({
    ago: 0.9,
    run() {
      const { _id } = runAs('ruth', 'createTag', { input: { label } })
      for (const cardUrl of urls) runAs('ruth', 'updateTagsOnCard', { cardUrl, tags: [_id] })
    },
  })),
]
