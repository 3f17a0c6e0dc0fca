import { POSTING_FORM_CARDS } from 'qv-core/rules/postingForms'
import { makeGroup } from '../group/changes'
import { bookOf } from '../group/shelf'
import { cards, users } from '../records'
import { groupNamed } from './groups'
import { DAY, type Deed, does, idOf } from './story'

const LIKES = ['Water', 'Boats', 'Birds', 'Gardens', 'Music', 'Making things']
const FREE = ['Early mornings', 'Evenings', 'Weekends']

const question = (id: string, index: number, prompt: string, options: string[]) => ({
  ...{ id, index, prompt, options, type: 'dropdown' as const, customText: '' },
  ...{ selectMultiple: true, required: false, showOnSignup: false, defaultComparator: 'MULTI_AND_POS' as const },
})

/** The platform's card, the forms that it knows, and what everybody is asked so that people find each other. */
function openPlatform() {
  for (const input of POSTING_FORM_CARDS) does('ruth', 'attachedCard', { input })
  const owner = groupNamed('harbour-commons')._id
  const fields = [question('likes', 0, 'What brings you outdoors?', LIKES), question('free', 1, 'When do you have time?', FREE)]
  const form = { fieldGroups: null, required: null, fields }
  const formCardUrl = `group-formspec-${owner}`
  does('ruth', 'attachedCard', {
    input: { url: formCardUrl, type: 'formspec', body: '', formSpecificationSettings: { type: 'STANDARD', form } },
  })
  // Its own questions are the platform's.
  does('ruth', 'updateGroup', { input: { _id: owner, settings: { formSpecUrl: formCardUrl } } })
  const platformSettings = { platformGroupOwner: owner, forms: [{ formCardUrl, respondents: ['USER'] }] }
  does('ruth', 'updatePlatform', { input: { platformSettings } })
  does('ruth', 'updateCard', { input: { cardUrl: 'root', title: 'Quorvane', body: 'Where the harbour meets.' } })
}

interface Section {
  title: string
  description: string
  prompt?: string
  tag?: 'Template-Required' | 'Template-No-Prompt'
  /** Texts by title, which a new group tells in its own words. */
  texts?: Record<string, string>
}

const writeTemplate = (parentUrl: string, title: string, body: string) =>
  does('ruth', 'attachedCard', { input: { parentUrl, type: 'text', title, body, isTemplate: true, displayInNewsfeed: false } })

function addSections(parentUrl: string, sections: Section[], isTemplate: boolean) {
  for (const { title, description, prompt, tag, texts = {} } of sections) {
    const { url } = cards.get(does('ruth', 'attachedChapter', { input: { parentUrl, title } })._id)!
    does('ruth', 'updateCard', { input: { cardUrl: url, description, prompt, isTemplate, allowPostbox: true, displayInNewsfeed: false } })
    if (tag) does('ruth', 'updateTagsOnCard', { cardUrl: url, tags: [does('ruth', 'createTag', { input: { label: tag } })._id] })
    for (const [title, body] of Object.entries(texts)) writeTemplate(url, title, body)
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
        tag: 'Template-Required',
        texts: { 'Where we live': 'Which streets belong to us', 'How to reach us': 'Who opens when somebody rings' },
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
      { title: 'Dates', description: 'When and where you meet.', prompt: 'When do we meet?', tag: 'Template-No-Prompt' },
      { title: 'Good moments', description: 'Pictures and stories from last time.', prompt: 'What was the best part?' },
      {
        title: 'For beginners',
        description: 'All that one needs for the first evening.',
        texts: { 'What we do': 'What you meet for, and since when', 'Your first evening': 'What to bring, and where to ring' },
      },
    ],
  },
]

const CHANNEL_TEMPLATES: Section[] = [
  { title: 'Announcements', description: 'Short news, the newest first.', prompt: 'What is new?' },
  { title: 'Questions and answers', description: 'Somebody knows it.', prompt: 'What would you like to know?' },
  { title: 'Tool library', description: 'What can be borrowed, and where it hangs.', prompt: 'What do you lend?' },
]

function makeGroupTemplate({ name, summary, cover, sections }: (typeof GROUP_TEMPLATES)[number]) {
  const picture = `/images/defaults/cover_images/CoverPhoto-${cover}.jpg`
  const settings = { protectionLevel: 'public', groupChatroom: true, enableGroupNewsfeed: true } as const
  const group = makeGroup(users.get(idOf('ruth'))!, { name, summary, picture, coverPhoto: picture, isTemplate: true, settings })
  addSections(bookOf(group, 'DIRECTORY')!.url, sections, false)
}

function writeChannelTemplates() {
  does('ruth', 'attachedLibrary', { input: { url: 'templates', title: 'Templates', protectionLevel: 'public' } })
  does('ruth', 'attachedShelf', { input: { parentUrl: 'templates', url: 'channel-templates', title: 'Channels' } })
  const book = does('ruth', 'attachedBook', {
    input: { parentUrl: 'channel-templates', title: 'Channel templates', firstChapter: 'About' },
  })
  addSections(cards.get(book._id)!.url, CHANNEL_TEMPLATES, true)
  for (const [title, body] of [
    ['Welcome', 'Good to have you here! Tell us your name and what you had for breakfast.'],
    ['First meeting', 'We meet on **day** at **time**. Bring a cup.'],
  ])
    writeTemplate('about', title!, body!)
}

export const platform: Deed[] = [
  { ago: 73 * DAY, happens: openPlatform },
  ...GROUP_TEMPLATES.map((template, place) => ({ ago: 72 * DAY - place, happens: () => makeGroupTemplate(template) })),
  { ago: 71 * DAY, happens: writeChannelTemplates },
]
