import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { GetEngagementFilters, RunPledgeEngagementJob, RunPledgeOverviewJob } from 'qv-core/graphql/analytics/generated/queries'
import type { EngagementInput } from 'qv-core/graphql/generated/schemaTypes'
import { GenerateReport } from 'qv-core/graphql/report/generated/mutations'
import { beforeAll, expect, test } from 'vitest'
import { taskReports } from '../card/taskReports'
import { votes } from '../card/votes'
import { comments } from '../conversation/commentRecords'
import { contentPath, findFileByUrl } from '../files/fileStore'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { type CardRecord, cards, groups, memberships, pairId, type Standing, users } from '../store/records'
import { ask } from '../testing/api'

const day = (number: number) => `2024-05-0${number}T12:00:00.000Z`
const ms = (number: number) => String(Date.parse(day(number)))

beforeAll(() => {
  openDatabase(':memory:')
  for (const [_id, country] of [
    ['anna', 'DE'],
    ['ben', 'FR'],
    ['cleo', 'FR'],
    ['root', undefined],
  ] as const)
    users.insert({ _id, type: 'normal', isUserSuperAdmin: _id === 'root', profile: { full_name: _id, country }, created: 0 })
  const addCard = (_id: string, type: string, parent: string | null, shelf: string, more: Partial<CardRecord> = {}) =>
    cards.insert({ _id, url: _id, type, title: _id, parent, shelf, author: null, ...more })
  for (const [_id, parentGroup] of [
    ['net', null],
    ['local', 'net'],
  ] as const) {
    groups.insert({
      _id,
      username: _id,
      parentGroup,
      profile: { full_name: _id },
      settings: { protectionLevel: 'public' },
      shelf: `${_id} shelf`,
      created: 0,
      active: 0,
    })
    addCard(`${_id} shelf`, 'shelf', null, `${_id} shelf`, { group: _id })
    addCard(`${_id} book`, 'book', `${_id} shelf`, `${_id} shelf`)
    addCard(`${_id} chapter`, 'chapter', `${_id} book`, `${_id} shelf`)
  }
  const join = (group: string, user: string, standing: Standing) =>
    memberships.insert({ _id: pairId(group, user), group, user, standing, since: Date.parse(day(1)) })
  join('net', 'anna', 'admin')
  join('net', 'ben', 'member')
  join('local', 'cleo', 'member')

  addCard('plan', 'text', 'net chapter', 'net shelf', { author: 'ben', date: { publish: day(2) } })
  addCard('whisper', 'text', 'net chapter', 'net shelf', {
    author: 'ben',
    isAnonymous: true,
    date: { publish: day(2) },
  })
  const byAnna = { author: 'anna', date: { publish: day(2) } }
  addCard('call', 'mobilization', 'net chapter', 'net shelf', byAnna)
  // Parts of a post, layout cards and templates don't count as posts.
  addCard('offer', 'posting', 'call', 'net shelf', byAnna)
  addCard('chores', 'task', 'offer', 'net shelf', byAnna)
  addCard('block', 'dynamic', 'net chapter', 'net shelf', byAnna)
  addCard('sample', 'text', 'net chapter', 'net shelf', { ...byAnna, isTemplate: true })
  addCard('news', 'text', 'local chapter', 'local shelf', { author: 'cleo', date: { publish: day(3) }, title: '=1+1' })
  const comment = (creator: string, stream: string, publish: string) =>
    comments.insert({ stream, parentId: null, creator, body: 'Yes', publish })
  comment('ben', 'plan', day(2))
  comment('ben', 'news', day(3))
  comment('cleo', 'news', day(4))
  votes.insert({ card: 'plan', user: 'cleo', at: day(4), sentiment: true })

  addCard('pledge', 'pledge', 'net chapter', 'net shelf', {
    pledgeItems: { _id: 'items', pledgeKeys: [{ _id: 'key' }] },
    date: { publish: day(1) },
  })
  const report = (user: string, date: string, email?: string, recruitType: 'NEW' | 'EXISTING' = 'NEW') =>
    taskReports.insert({
      activityId: 'pledge',
      pledgeKeyId: 'key',
      user,
      date,
      group: 'local',
      supplement: null,
      verifier: email ? { name: email, email, country: 'IT', recruitType } : null,
      claimedAccount: null,
    })
  report('ben', day(1))
  report('ben', day(5), 'dora@x.org')
  report('cleo', day(6), 'Dora@x.org')
  report('cleo', day(6), 'emil@x.org', 'EXISTING')
  // Anna is a stranger to this child, so no row may name them.
  users.insert({ _id: 'kim', type: 'child', guardian: 'cleo', profile: { full_name: 'kim' }, created: 0 })
  report('kim', day(6))
})

const net = { type: 'GROUP', groupId: 'net' } as const
const pledge = { type: 'PLEDGE_KEY', cardUrl: 'pledge', keyId: 'key' } as const

test.each<[string, EngagementInput, string, number]>([
  ['comments by user', { engagementType: 'COMMENTS', aggregationType: 'USERS', scope: net }, 'ben 2', 2],
  [
    'comments by group, sorted by number',
    { engagementType: 'COMMENTS', aggregationType: 'GROUPS', scope: net, sort: { type: 'COMMENTS', order: 'ASC' } },
    'net 1, local 2',
    3,
  ],
  [
    'comments in a subgroup',
    { engagementType: 'COMMENTS', aggregationType: 'USERS', scope: net, filters: [{ type: 'GROUP', parentUrl: 'local' }] },
    'ben 1',
    1,
  ],
  [
    'comments in a time window',
    {
      engagementType: 'COMMENTS',
      aggregationType: 'USERS',
      scope: net,
      filters: [{ type: 'TIME_WINDOW', startDate: ms(3), endDate: ms(4) }],
    },
    'ben 1',
    1,
  ],
  [
    'posts by user, sorted by name',
    { engagementType: 'POSTS', aggregationType: 'USERS', scope: net, sort: { type: 'NAME', order: 'DESC' } },
    'ben 1, anna 1',
    2,
  ],
  ['votes by country', { engagementType: 'VOTES', aggregationType: 'NATIONS', scope: net }, 'FR 1', 1],
  ['pledges by user', { engagementType: 'PLEDGES', aggregationType: 'USERS', scope: pledge }, 'ben 2, cleo 2', 4],
  ['pledges by recruit', { engagementType: 'PLEDGES', aggregationType: 'RECRUITS', scope: pledge }, 'dora@x.org 2, emil@x.org 1', 3],
  [
    'pledges by users with new recruits',
    { engagementType: 'PLEDGES', aggregationType: 'USERS', scope: pledge, filters: [{ type: 'NEW_RECRUIT', is: true }] },
    'ben 1, cleo 1',
    2,
  ],
  [
    'pledges by new recruits from one country',
    {
      engagementType: 'PLEDGES',
      aggregationType: 'RECRUITS',
      scope: pledge,
      filters: [
        { type: 'RECRUIT_TYPE', values: ['NEW'] },
        { type: 'NATION', values: ['IT'] },
      ],
    },
    'dora@x.org 2',
    2,
  ],
])('engagement analytics count %s', async (_, input, rows, engagementCount) => {
  const { runEngagementJob: job } = await ask('anna', RunPledgeEngagementJob, { input })
  expect(job!.data!.results!.map(({ name, count }) => `${name} ${count}`).join(', ')).toBe(rows)
  expect([job!.aggregationCount, job!.engagementCount]).toEqual([rows.split(', ').length, engagementCount])
})

test('all members see how many people take part in a pledge, but only admins see names and group analytics', async () => {
  const input: EngagementInput = { engagementType: 'PLEDGES', aggregationType: 'RECRUITS', scope: pledge }
  const { runEngagementJob: job } = await ask('ben', RunPledgeEngagementJob, { input })
  expect([job!.aggregationCount, job!.data!.results]).toEqual([2, []])
  for (const type of ['TIME_WINDOW', 'CUSTOM_FIELD', 'RECRUITER'] as const)
    await expect(ask('ben', RunPledgeEngagementJob, { input: { ...input, filters: [{ type }] } })).rejects.toThrow('Only administrators')
  const overview = await ask('ben', RunPledgeOverviewJob, {
    pledgeUrl: 'pledge',
    keyId: 'key',
    secondaryFilters: [{ type: 'RECRUIT_TYPE', values: ['NEW'] }],
  })
  expect([overview.nationAnalytics!.aggregationCount, overview.filteredRecruitAnalytics!.aggregationCount]).toEqual([1, 1])

  const filtersFor = async (who: string) => (await ask(who, GetEngagementFilters, { groupId: 'net' })).getEngagementFilters!
  expect(await filtersFor('anna')).toMatchObject({
    nations: ['DE', 'FR'],
    groups: [{ _id: 'net' }, { _id: 'local' }],
    recruiters: [{ _id: 'cleo' }, { _id: 'ben' }],
  })
  // Members get none of the group's analytics, even by a direct API call.
  await expect(filtersFor('ben')).rejects.toThrow('Only administrators of the group')
  const comments: EngagementInput = { engagementType: 'COMMENTS', aggregationType: 'USERS', scope: net }
  await expect(ask('ben', RunPledgeEngagementJob, { input: comments })).rejects.toThrow('Only administrators of the group')
})

test('a report lists the posts of a shelf in a CSV file', async () => {
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'reports-'))
  const make = (who: string, url: string) => ask(who, GenerateReport, { input: { title: '', url, includeBooks: [], chapterOffset: 0 } })
  await expect(make('anna', 'local shelf')).rejects.toThrow('administrators of the platform')
  await expect(make('root', '')).rejects.toThrow('choose a shelf')
  const read = async (shelf: string) => {
    const { file, title } = (await make('root', shelf)).generateReport!
    expect(title).toBe(shelf)
    return readFile(contentPath(findFileByUrl(file!.url!)!), 'utf8')
  }
  const { _id, ...news } = cards.get('news')!
  for (let count = 1; count <= 200; count++) cards.insert({ ...news, url: `news ${count}` })
  const lines = (await read('local shelf')).trim().split('\r\n')
  expect(lines[1]).toContain(`"local book","local chapter","'=1+1","text","cleo"`)
  expect(lines).toHaveLength(202)
  // Ben has written two posts, one of them anonymously.
  expect((await read('net shelf')).match(/"ben"/g)).toHaveLength(1)
  await rm(settings.dataFolder, { recursive: true })
})
