import { POSTING_FORM_CARDS } from 'qv-core/rules/postingForms'
import { REQUIRED_SECTION, SECTION_WITHOUT_PROMPT } from 'qv-core/rules/templateTags'
import { runMutation } from '../api/runMutation'
import { createGroup } from '../group/changes'
import { bookOf } from '../group/shelf'
import { SITE_NAME } from '../siteName'
import { cards, TEMPLATES_URL, type UserRecord } from '../store/records'

// Creates what every installation needs, in the name of its owner.

/** Creates the platform's card, its forms, and the library to which all new accounts belong. */
export function createPlatform({ _id }: UserRecord) {
  for (const input of POSTING_FORM_CARDS) runMutation(_id, 'attachedCard', { input })
  runMutation(_id, 'updatePlatform', { input: {} })
  runMutation(_id, 'updateCard', { input: { cardUrl: 'root', title: SITE_NAME } })
  runMutation(_id, 'attachedLibrary', { input: { url: 'quorvane', title: 'Library', protectionLevel: 'public' } })
}

interface Section {
  title: string
  description: string
  prompt?: string
  tag?: string
  /** Sample texts by the title of their post. The admins of a group made from the template replace them. */
  texts?: Record<string, string>
}

const addTemplateText = ({ _id }: UserRecord, parentUrl: string, title: string, body: string) =>
  runMutation(_id, 'attachedCard', { input: { parentUrl, type: 'text', title, body, isTemplate: true, displayInNewsfeed: false } })

function addSections(owner: UserRecord, parentUrl: string, sections: Section[], isTemplate: boolean) {
  for (const { title, description, prompt, tag, texts = {} } of sections) {
    const { url } = cards.get(runMutation(owner._id, 'attachedChapter', { input: { parentUrl, title } })._id)!
    runMutation(owner._id, 'updateCard', {
      input: { cardUrl: url, description, prompt, isTemplate, allowPostbox: true, displayInNewsfeed: false },
    })
    if (tag)
      runMutation(owner._id, 'updateTagsOnCard', {
        cardUrl: url,
        tags: [runMutation(owner._id, 'createTag', { input: { label: tag } })._id],
      })
    for (const [title, body] of Object.entries(texts)) addTemplateText(owner, url, title, body)
  }
}

const GROUP_TEMPLATES: { name: string; summary: string; cover: number; sections: Section[] }[] = [
  {
    name: 'Neighbourhood',
    summary: 'For a street, a house or a village: news, favours and things to lend.',
    cover: 3,
    sections: [
      {
        title: 'News',
        description: 'What everybody should hear.',
        tag: REQUIRED_SECTION,
        texts: { 'Where we live': 'Which streets belong to us', 'How to reach us': 'Who answers the door' },
      },
      { title: 'Favours', description: 'Who needs a hand, and who has one free?', prompt: 'What do you need help with?' },
      { title: 'To lend', description: 'Ladders, tents, cake tins.', prompt: 'What may others borrow?' },
    ],
  },
  {
    name: 'Club',
    summary: 'For people who meet to do one thing, and stay for tea.',
    cover: 21,
    sections: [
      { title: 'Dates', description: 'When and where you meet.', prompt: 'When do we meet?', tag: SECTION_WITHOUT_PROMPT },
      { title: 'Good moments', description: 'Pictures and stories from last time.', prompt: 'What was the best part?' },
      {
        title: 'For beginners',
        description: 'Everything you need for the first evening.',
        texts: { 'What we do': 'What you meet for, and since when', 'Your first evening': 'What to bring, and which bell to ring' },
      },
    ],
  },
]

const CHANNEL_TEMPLATES: Section[] = [
  { title: 'Announcements', description: 'Short news, the newest first.', prompt: 'What is new?' },
  { title: 'Questions and answers', description: 'Somebody will know the answer.', prompt: 'What would you like to know?' },
  { title: 'Tool library', description: 'What you can borrow, and where to find it.', prompt: 'What can you lend?' },
]

function makeGroupTemplate(owner: UserRecord, { name, summary, cover, sections }: (typeof GROUP_TEMPLATES)[number]) {
  const picture = `/images/defaults/cover_images/CoverPhoto-${cover}.jpg`
  const settings = { protectionLevel: 'public', groupChatroom: true, enableGroupNewsfeed: true } as const
  const group = createGroup(owner, { name, summary, picture, coverPhoto: picture, isTemplate: true, settings })
  const directory = bookOf(group, 'DIRECTORY')!
  addSections(owner, directory.url, sections, false)
  // The page of a new group then links to these chapters.
  const urls = cards.list({ parent: directory._id, type: 'chapter' }).map(({ url }) => url)
  runMutation(owner._id, 'subscribeGroupToContent', { urls, groupId: group._id })
}

function makeChannelTemplates(owner: UserRecord) {
  runMutation(owner._id, 'attachedLibrary', { input: { url: TEMPLATES_URL, title: 'Templates', protectionLevel: 'public' } })
  runMutation(owner._id, 'attachedShelf', { input: { parentUrl: TEMPLATES_URL, url: 'channel-templates', title: 'Channels' } })
  const book = runMutation(owner._id, 'attachedBook', {
    input: { parentUrl: 'channel-templates', title: 'Channel templates', firstChapter: 'About' },
  })
  addSections(owner, cards.get(book._id)!.url, CHANNEL_TEMPLATES, true)
  for (const [title, body] of [
    ['Welcome', 'Good to have you here! Tell us your name and what you had for breakfast.'],
    ['First meeting', 'We meet on **day** at **time**. Bring a cup.'],
  ])
    addTemplateText(owner, 'about', title!, body!)
}

/** Functions that create the templates for groups and channels. */
export const templates = [
  ...GROUP_TEMPLATES.map((template) => (owner: UserRecord) => makeGroupTemplate(owner, template)),
  makeChannelTemplates,
]
