import { expect, test } from 'vitest'
import { type CardEditState, type EditedCard, getEditState } from './cardEditState'
import { getCardUpdate } from './cardUpdate'

const card = (fields: object) => ({ _id: 'card', ...fields }) as EditedCard
const update = (fields: object, changes: Partial<CardEditState> = {}) => {
  const edited = card(fields)
  const before = getEditState(edited)
  return getCardUpdate(edited, before, { ...before, ...changes })
}

const settings = { engagementTypes: null, defaultViewType: 'fullview', filterTypes: ['top'] }
const chapter = { library_settings: { engagementTypes: ['heart', 'share'] } }

test.each<[string, object, Partial<CardEditState>, object, object]>([
  ['a new title', { title: 'Old', body: 'Long' }, { title: 'New' }, { title: 'New' }, { title: 'Old' }],
  [
    'emptied fields',
    { description: 'Books', rankOrder: 4 },
    { description: '', rankOrder: null },
    { description: '', rankOrder: null },
    { description: 'Books', rankOrder: 4 },
  ],
  [
    'a changed list',
    { library_settings: settings },
    { filterTypes: ['top', 'live'] },
    { filterTypes: ['top', 'live'] },
    { filterTypes: ['top'] },
  ],
  [
    "fewer buttons than the chapter's",
    { type: 'text', library_settings: settings, reference: { chapterSource: chapter } },
    { engagementTypes: ['heart'] },
    { engagementTypes: ['heart'] },
    { engagementTypes: null },
  ],
  [
    'the ids or URLs of chosen records',
    { author: { _id: 'ruth' } },
    { author: { _id: 'noor' }, cardAggregation: [{ _id: '1', url: 'spring' }], tagAggregation: [{ _id: 'tag' }] } as CardEditState,
    { authorID: 'noor', cardAggregation: ['spring'], tagAggregation: ['tag'] },
    { authorID: 'ruth' },
  ],
])('the update of an edited card contains only %s, with the previous values', (_, fields, changes, sent, before) => {
  expect(update(fields, changes)).toEqual({ cardID: 'card', ...sent, before })
})

test("a change that was reverted isn't sent", () => {
  const fields = { title: 'Mill', body: null, library_settings: settings, vote_settings: { QUALITY: { active: true } } }
  expect(update(fields, { title: 'Mill', filterTypes: ['top'], voteTypes: ['QUALITY'] })).toBeUndefined()
})

const pictures = (...urls: string[]) => urls.map((url) => ({ url, type: 'alias_image' }))

test.each([
  ['image', ['/a'], [], '/a'],
  ['image_square', ['/a', '/b'], ['/a', '/b'], '/a'],
  ['image', [], [], undefined],
  ['story', ['/a'], ['/a'], undefined],
])('a post of type %s with the pictures %j sends %j as its list and %s as its thumbnail', (type, chosen, listed, thumb) => {
  const { aliases, mediaThumb } = update({ type, aliases: pictures('/old', '/older') }, { aliases: pictures(...chosen) })!
  expect([(aliases as { url: string }[]).map(({ url }) => url), mediaThumb]).toEqual([listed, thumb])
})

test('added pictures are sent with the previous thumbnail, since a single picture is only stored there', () => {
  const post = { type: 'image', media: { thumb: '/a' }, aliases: [] }
  expect(update(post, { aliases: pictures('/a', '/b') })!.before).toEqual({ aliases: [], mediaThumb: '/a' })
})

test('the title of an old link post is edited as the name of the linked page', () => {
  expect(getEditState(card({ vs: '0.9.1', type: 'link', title: 'The mill' }))).toMatchObject({ title: '', linkTitle: 'The mill' })
})

test("the form of a card contains only the answers to questions of the card's own library", () => {
  const answers = (parent: string, values: string[]) => ({
    parent: { _id: parent, url: parent },
    values: [{ __typename: 'x', id: 'soil', values }],
  })
  const customFields = [answers('group', ['clay']), answers('valley', ['sand'])]
  expect(getEditState(card({ customFields, rootLibrary: { _id: 'valley', url: 'valley' } })).customFields).toEqual({
    parentUrl: 'valley',
    values: [{ id: 'soil', values: ['sand'] }],
  })
})
