import { expect, test } from 'vitest'
import { type CardEditState, type EditedCard, getEditState } from './cardEditState'
import { getCardUpdate } from './cardUpdate'

const card = (members: object) => ({ _id: 'card', ...members }) as EditedCard
const update = (members: object, changes: Partial<CardEditState> = {}) => {
  const edited = card(members)
  return getCardUpdate(edited, { ...getEditState(edited), ...changes })
}

const inChapter = (settings: object, changes: object = {}) => ({
  type: 'text',
  library_settings: { engagementTypes: null, ...settings },
  reference: { chapterSource: { library_settings: { engagementTypes: ['heart', 'share'], defaultViewType: 'fullview', ...changes } } },
})

test.each<[string, object, Partial<CardEditState>, object]>([
  ['a channel of which only the title is known', { type: 'chapter', title: 'Old' }, { title: 'New' }, { title: 'New' }],
  [
    'a chapter from a list that has not asked who may see it',
    { type: 'chapter', library_settings: { filterTypes: ['top'] } },
    {},
    { filterTypes: ['top'] },
  ],
  ['what is unknown, when somebody writes it', { type: 'shelf' }, { description: 'Books' }, { description: 'Books' }],
  [
    'what is empty as empty',
    { type: 'shelf', description: null, rankOrder: 4, vote_settings: null, links: null, library_settings: { protectionLevel: null } },
    {},
    { description: null, rankOrder: 4, protectionLevel: null },
  ],
  ['votes', { vote_settings: { QUALITY: { active: true }, SENTIMENT: { active: false } } }, {}, { voteTypes: ['QUALITY'] }],
  ['a list with an alias of which nothing is known', { aliases: [{ __typename: 'UserAliasHandle' }] }, {}, {}],
  [
    'records, by what names them',
    { author: { _id: 'noor' }, library_settings: { cardAggregation: [{ _id: '1', url: 'spring' }], tagAggregation: [{ _id: 'tag' }] } },
    {},
    { authorID: 'noor', cardAggregation: ['spring'], tagAggregation: ['tag'] },
  ],
  [
    'that nobody may suggest edits',
    { canMembersSuggestEdits: false, currentUserCanSuggestEdit: true },
    {},
    { canMembersSuggestEdits: false },
  ],
  ['the buttons of the chapter not at all', inChapter({}), {}, {}],
  ['fewer buttons than the chapter', inChapter({}), { engagementTypes: ['heart'] }, { engagementTypes: ['heart'] }],
  [
    "own buttons, even when they are the chapter's",
    inChapter({ engagementTypes: ['heart', 'share'] }),
    {},
    { engagementTypes: ['heart', 'share'] },
  ],
  ["the chapter's view not at all", inChapter({ defaultViewType: 'fullview' }), {}, {}],
  [
    "the chapter's view when somebody goes back to it",
    inChapter({ defaultViewType: 'listview' }),
    { defaultViewType: 'fullview' },
    { defaultViewType: 'fullview' },
  ],
  [
    'that the author is hidden, like everybody in the chapter',
    inChapter({ displaySocialHeaders: false }, { displaySocialHeaders: false }),
    {},
    { displaySocialHeaders: false },
  ],
  [
    'all of a chapter',
    { ...inChapter({ defaultViewType: 'fullview' }), type: 'chapter' },
    {},
    { engagementTypes: null, defaultViewType: 'fullview' },
  ],
])('an edit sends %s', (_, members, changes, sent) => {
  expect(update(members, changes)).toEqual({ cardID: 'card', ...sent })
})

const pictures = (...urls: string[]) => urls.map((url) => ({ url, type: 'alias_image' }))

test.each([
  ['image', ['/a'], [], '/a'],
  ['image_square', ['/a', '/b'], ['/a', '/b'], '/a'],
  ['image', [], [], '/old'],
  ['story', ['/a'], ['/a'], '/old'],
])('the pictures of a post: %s %j', (type, chosen, listed, thumb) => {
  const { aliases, mediaThumb } = update({ type, aliases: [], media: { thumb: '/old' } }, { aliases: pictures(...chosen) })
  expect([(aliases as { url: string }[]).map(({ url }) => url), mediaThumb]).toEqual([listed, thumb])
})

test("the name of an old link's page is no title", () => {
  expect(getEditState(card({ vs: '0.9.1', type: 'link', title: 'The mill' }))).toEqual({ title: '', linkTitle: 'The mill' })
})

test("a card's answers are those to its own library", () => {
  const answers = (parent: string, values: string[]) => ({
    parent: { _id: parent, url: parent },
    values: [{ __typename: 'x', id: 'soil', values }],
  })
  const customFields = [answers('group', ['clay']), answers('valley', ['sand'])]
  expect(update({ customFields, rootLibrary: { _id: 'valley', url: 'valley' } }).customFields).toEqual({
    parentUrl: 'valley',
    values: [{ id: 'soil', values: ['sand'] }],
  })
  expect(update({ customFields })).toEqual({ cardID: 'card' })
})
