import { beforeAll, expect, test } from 'vitest'
import { openDatabase } from '../store/database'
import { cards, groups, memberships, pairId, type StoredAnswers, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { ask } from '../testing/api'

const likes = (sport: string): StoredAnswers[] => [
  { manager: 'group', parent: null, parentGroup: 'hikers', values: [{ id: 'sport', type: 'dropdown', values: [sport] }] },
]

// Ada, Ben and Dan climb. Ada, Cleo and Dan share a group. Eve has nothing in common with Ada.
beforeAll(() => {
  openDatabase(':memory:')
  for (const [_id, sport] of Object.entries({ ada: 'Climbing', ben: 'Climbing', cleo: 'Chess', dan: 'Climbing', eve: 'Chess' }))
    users.insert({ _id, type: 'normal', profile: { full_name: _id, customFields: likes(sport) }, created: 0 })
  const settings = {
    protectionLevel: 'public',
    recommendations: true,
    customSignupFields: [{ id: 'sport', prompt: 'What do you do?', customText: 'sport' }],
  } as const
  for (const [_id, members] of Object.entries({ hikers: ['ada', 'cleo', 'dan'], singers: ['dan', 'eve'] })) {
    groups.insert({
      _id,
      username: _id,
      profile: {},
      settings: { ...settings, customSignupFields: [...settings.customSignupFields] },
      shelf: _id,
      created: 0,
      active: 0,
    })
    for (const user of members) memberships.insert({ _id: pairId(_id, user), group: _id, user, standing: 'member', since: 0 })
    cards.insert({ _id, url: _id, type: 'shelf', parent: null, shelf: _id, group: _id, author: null })
    const post = { parent: _id, shelf: _id, author: 'dan', date: { publish: timestamp() } }
    cards.insert({ _id: `${_id} walk`, url: `${_id}-walk`, type: 'text', ...post })
    cards.insert({ _id: `${_id} video`, url: `${_id}-video`, type: 'video', ...post })
  }
})

interface Page {
  hasMore: boolean
  cursor: string | null
  recommendations: { subject: { _id: string }; precision: number; featureScores: object[] }[]
}

const QUERY = `query Q($input: RecommendationsForUserInput!) {
  recommendationsForUser(input: $input) { recommendations { hasMore cursor recommendations {
    precision
    featureScores { score field { id customText } }
    ... on UserRecommendation { subject: user { _id } }
    ... on GroupRecommendation { subject: group { _id } }
    ... on CardRecommendation { subject: card { _id } }
  } } }
}`

const recommend = async (input: object, who = 'ada') =>
  (await ask<{ recommendationsForUser: { recommendations: Page } }>(who, QUERY, { input: { domains: [{ type: 'group' }], ...input } }))
    .recommendationsForUser.recommendations

const idsOf = (...pages: Page[]) => pages.flatMap((page) => page.recommendations.map(({ subject }) => subject._id))

test('people with similar answers and common groups are recommended first, page by page', async () => {
  const first = await recommend({ types: ['USER'], limit: 2 })
  const second = await recommend({ types: ['USER'], limit: 2, cursor: first.cursor })
  expect(idsOf(first, second)).toEqual(['ben', 'dan', 'cleo'])
  expect([first.hasMore, second.hasMore, second.cursor]).toEqual([true, false, null])
  expect(first.recommendations[0]).toMatchObject({
    precision: 1,
    featureScores: [{ score: 1, field: { id: 'sport', customText: 'sport' } }],
  })
  await expect(recommend({ types: ['USER'], userId: 'ben' })).rejects.toThrow('somebody else')
})

test("groups that the user isn't in are recommended, and posts of the requested types", async () => {
  expect(idsOf(await recommend({ types: ['GROUP'] }))).toEqual(['singers'])
  const posts = await recommend({ types: ['CONTENT_CARD'], filters: { cardTypes: ['text'] } })
  expect(idsOf(posts)).toEqual(['hikers walk', 'singers walk'])
})

test('an event is recommended until it has ended', async () => {
  const on = (startDate: string) => ({ eventOverviewDetails: { dates: [{ startDate, endDate: startDate }], displayEndTime: false } })
  const find = async () => [
    await recommend({ types: ['GROUP'] }),
    await recommend({ types: ['CONTENT_CARD'], filters: { cardTypes: ['video'] } }),
  ]
  const change = (event: object) => [groups.update('singers', event), cards.update('singers video', event)]
  change(on('2999-03-01'))
  expect(idsOf(...(await find()))).toEqual(['singers', 'hikers video', 'singers video'])
  change(on('2024-03-01'))
  expect(idsOf(...(await find()))).toEqual(['hikers video'])
  change({ eventOverviewDetails: null })
})

test("people can't find out the answers of a closed group's members by giving the same ones", async () => {
  const { settings } = groups.get('hikers')!
  groups.update('hikers', { settings: { ...settings, protectionLevel: 'private' } })
  const found = await Promise.all(['ada', 'ben'].map((who) => recommend({ types: ['USER'] }, who)))
  groups.update('hikers', { settings })
  // Ben has left the group.
  expect(found.map((page) => idsOf(page))).toEqual([['dan', 'cleo'], []])
})

test("answers to a closed group's questions only match people in a subgroup that is closed too", async () => {
  const { settings } = groups.get('hikers')!
  const closed = { settings: { ...settings, protectionLevel: 'private', approvalRequired: true } } as const
  groups.update('hikers', closed)
  groups.update('singers', { parentGroup: 'hikers' })
  memberships.update(pairId('hikers', 'ada'), { standing: 'admin' })
  users.update('eve', { profile: { full_name: 'eve', customFields: likes('Climbing') } })
  const inOpenSubgroup = await recommend({ types: ['USER'] }, 'eve')
  groups.update('singers', closed)
  const inClosedSubgroup = await recommend({ types: ['USER'] }, 'eve')
  for (const _id of ['hikers', 'singers']) groups.update(_id, { settings, parentGroup: null })
  // Dan is in the subgroup too. Ada, who administers the group above it, also climbs.
  const shared = { field: { customText: 'groups you share' } }
  expect(inOpenSubgroup.recommendations).toMatchObject([{ subject: { _id: 'dan' }, featureScores: [shared] }])
  expect(inClosedSubgroup.recommendations).toMatchObject([{ subject: { _id: 'dan' }, featureScores: [{ field: { id: 'sport' } }, shared] }])
})

test("answers aren't used for matching after the group has turned recommendations off", async () => {
  const { settings } = groups.get('hikers')!
  groups.update('hikers', { settings: { ...settings, recommendations: false } })
  const found = await recommend({ types: ['USER'] })
  groups.update('hikers', { settings })
  expect(idsOf(found)).toEqual(['cleo', 'dan'])
})

test("people can't look for members of a group whose list of members they can't see", async () => {
  const { settings } = groups.get('hikers')!
  const find = async () => idsOf(await recommend({ types: ['USER'], domains: [{ type: 'group', id: 'hikers' }] }, 'eve'))
  expect(await find()).toContain('dan')
  groups.update('hikers', { settings: { ...settings, protectionLevel: 'private' } })
  const found = await find()
  groups.update('hikers', { settings })
  expect(found).toEqual([])
})
