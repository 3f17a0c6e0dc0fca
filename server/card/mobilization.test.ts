import {
  AddPledge,
  ApplyToPosting,
  DeletePledge,
  DeleteTaskActivity,
  UpdateApplicationStatus,
  UpdateCard,
  UpdateTaskActivity,
} from 'qv-core/graphql/card/generated/mutations'
import { GetApplicationsFromPosting, GetPledgers, GetTaskHistory, MyPledges, SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import type { ApplicationStatus, PledgeKey } from 'qv-core/graphql/generated/schemaTypes'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { setStanding } from '../group/standing'
import { messagesTo } from '../mail/sendMail'
import { settings } from '../settings'
import { cards, memberships, pairId, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { ask } from '../testing/api'
import { openTestGroup, type TestGroup } from '../testing/testGroup'
import { canReportAgain } from './pledges'
import { canChangeStatus } from './postings'
import { taskReports } from './taskReports'
import { addCard } from './tree'

let village: TestGroup
beforeEach(() => {
  village = openTestGroup()
})

const NOW = Date.parse('2026-05-10T12:00:00.000Z')

test.each<[string, boolean, Partial<PledgeKey>, number[]]>([
  ['no limit, after three reports', true, { refactoryPeriod: 0 }, [0, 0, 1]],
  ['a daily limit, one hour after a report', false, { refactoryPeriod: 24 }, [1]],
  ['a daily limit, one day after a report', true, { refactoryPeriod: 24 }, [25]],
  ['a limit of three a week, after two reports', true, { refactoryPeriod: 168, limitPerRefractoryPeriod: 3 }, [1, 30, 200]],
  ['a limit of three a week, after three reports', false, { refactoryPeriod: 168, limitPerRefractoryPeriod: 3 }, [1, 30, 100]],
  ['a limit of one forever, years after the report', false, { refactoryPeriod: 999_999, limitPerRefractoryPeriod: 1 }, [50_000]],
])('a user can report progress on a pledge with %s: %s', (_name, expected, key, hoursAgo) => {
  const dates = hoursAgo.map((hours) => new Date(NOW - hours * 3_600_000).toISOString())
  expect(canReportAgain({ _id: 'key', ...key }, dates, NOW)).toBe(expected)
})

test("a pledge counts the progress that all users report, and only a report's author can change it", async () => {
  const pledgeKeys = [
    { _id: 'walk', label: 'Walk', reportingType: 'DONE' as const, refactoryPeriod: 24 },
    { _id: 'bring', label: 'Bring a friend', reportingType: 'REGISTER_USER' as const },
  ]
  const { url, _id } = addCard({ type: 'task', title: 'Walk', pledgeItems: { _id: 'items', pledgeKeys } }, village.chapter)
  const report = async (who: string, pledgeId: string, more = {}) =>
    (await ask(who, AddPledge, { input: { url, pledgeId, ...more } })).addPledge!
  await report('ben', 'walk')
  await expect(report('ben', 'walk')).rejects.toThrow('already')
  expect(await report('cleo', 'walk')).toMatchObject({
    totalPledges: 2,
    totalPledgers: 2,
    pledgers: [{ _id: 'cleo' }, { _id: 'ben' }],
    pledges: [
      { canPledge: false, canDeletePledge: true, totalPledges: 2, currentUsersPledges: 1 },
      { canPledge: true, totalPledges: 0 },
    ],
  })
  const pledgersAfter = async (cursor?: string) => (await ask('cleo', GetPledgers, { cardId: _id, limit: 1, cursor })).getPledgers!
  expect(await pledgersAfter()).toMatchObject({ results: [{ _id: 'cleo' }], hasMore: true })
  expect(await pledgersAfter('cleo')).toMatchObject({ results: [{ _id: 'ben' }], hasMore: false })
  expect((await ask('cleo', MyPledges)).myPledges!.results).toMatchObject([{ _id }])
  await ask('cleo', DeletePledge, { url, pledgeId: 'walk' })
  expect((await ask('cleo', MyPledges)).myPledges!.results).toEqual([])
  await report('cleo', 'walk', { group: village.group._id })
  expect(taskReports.first({ user: 'cleo' })?.group).toBeNull()

  const verifier = { name: 'Dora', email: 'Dora@x.org', recruitType: 'NEW' as const, createAccountInGroup: village.group._id }
  await expect(report('cleo', 'bring', { verifier })).rejects.toThrow('Only members')
  const [walked, brought] = (await report('ben', 'bring', { verifier })).pledges!
  expect([walked!.successfulPledgesDay, brought!.successfulPledgesDay]).toEqual([0, 1])
  const dora = users.first({ email: 'dora@x.org' })!
  expect(memberships.get(pairId(village.group._id, dora._id))?.standing).toBe('member')

  // Naming an email address doesn't reveal whose account it belongs to.
  users.update('cleo', { email: 'cleo@x.org' })
  await report('ben', 'bring', { verifier: { name: 'Cleo', email: 'cleo@x.org' } })
  const [other, entry] = (await ask('ben', GetTaskHistory, { cardId: url, pledgeKeyId: 'bring' })).getTaskHistory!.results!
  expect(other).toMatchObject({ verifier: { name: 'Cleo' }, claimedAccount: null })
  expect(entry).toMatchObject({ label: 'Bring a friend', claimedAccount: { _id: dora._id }, date: expect.stringMatching(/^\d{13}$/) })
  const change = { taskId: entry._id, name: 'Dora D.', country: 'US', note: '' }
  await expect(ask('cleo', UpdateTaskActivity, change)).rejects.toThrow("isn't yours")
  expect((await ask('ben', UpdateTaskActivity, change)).updateTaskActivity!.verifier).toMatchObject({
    name: 'Dora D.',
    email: 'Dora@x.org',
  })
  const toCleo = await ask('ben', UpdateTaskActivity, { ...change, email: 'cleo@x.org' })
  expect(toCleo.updateTaskActivity!.claimedAccount).toBeNull()
  await ask('ben', DeleteTaskActivity, { taskId: entry._id })
  expect((await ask('ben', DeletePledge, { url, pledgeId: 'walk' })).deletePledge!.totalPledges).toBe(2)

  // A recruit with only a phone number is notified by SMS.
  await report('ben', 'bring', { verifier: { name: 'Emil', phone: '+44 7700 900123' } })
  expect(messagesTo('+447700900123')).toMatchObject([{ kind: 'sms', text: expect.stringContaining('taking part in "Walk"') }])
  await expect(report('ben', 'bring', { verifier: { name: 'Emil', phone: 'none' } })).rejects.toThrow('Please check the phone number')

  // Outside of localhost, the recruit joins the group of the report. The email names the member, and links to the site that they use.
  settings.hosts.push('bridge.example')
  users.update('ben', { site: 'bridge.example' })
  await report('ben', 'bring', { group: village.group._id, verifier: { name: 'Finn', email: 'finn@x.org' } })
  expect(messagesTo('finn@x.org')[0]!.text).toMatch(/ben has prepared an account.*https:\/\/bridge\.example\/claim-account\//s)

  users.insert({ _id: 'kim', type: 'child', guardian: 'ben', profile: { full_name: 'Kim' }, created: 0 })
  setStanding(village.group, 'kim', 'member')
  await report('kim', 'bring', { group: village.group._id, verifier: { name: 'Gus', email: 'gus@x.org' } })
  expect(messagesTo('gus@x.org')[0]!.text).toContain('/claim-account/')
  await report('kim', 'bring', { verifier: { name: 'Hal', email: 'hal@x.org' } })
  expect(messagesTo('hal@x.org')[0]!.text).toContain('Somebody has told us that you are taking part')
})

test.each(['corrected', 'deleted'])("a recruit's mistyped address no longer asks to join the group when it is %s", async (change) => {
  village = openTestGroup({ protectionLevel: 'private', approvalRequired: true })
  const pledgeKeys = [{ _id: 'bring', label: 'Bring a friend', reportingType: 'REGISTER_USER' as const }]
  const { url } = addCard({ type: 'task', title: 'Walk', pledgeItems: { _id: 'items', pledgeKeys } }, village.chapter)
  const verifier = { name: 'Dora', email: 'dorra@x.org', recruitType: 'NEW' as const }
  const report = () => ask('ben', AddPledge, { input: { url, pledgeId: 'bring', group: village.group._id, verifier } })
  const asking = () => memberships.list({ group: village.group._id, standing: 'requested' }).map(({ user }) => users.get(user)?.email)
  await report()
  expect(asking()).toEqual(['dorra@x.org'])
  const taskId = taskReports.first({ user: 'ben' })!._id
  const correct = (email: string) => ask('ben', UpdateTaskActivity, { taskId, name: 'Dora', country: '', note: '', email })
  if (change === 'deleted') await ask('ben', DeleteTaskActivity, { taskId })
  else await correct('dora@x.org')
  expect(asking()).toEqual(change === 'deleted' ? [] : ['dora@x.org'])
  // It was right after all.
  if (change === 'deleted') await report()
  else await correct('dorra@x.org')
  expect(asking()).toEqual(['dorra@x.org'])
  // A second report of the same person is deleted.
  await report()
  await ask('ben', DeletePledge, { url, pledgeId: 'bring' })
  expect(asking()).toEqual(['dorra@x.org'])
})

test('applicants and editors can only change the status of an application in the ways allowed to them', () => {
  const statuses: ApplicationStatus[] = ['OPEN', 'ACCEPTED', 'REJECTED', 'CANCELLED', 'CLOSED']
  const allowed = (isEditor: boolean) =>
    statuses.flatMap((from) =>
      statuses.filter((to) => canChangeStatus(from, to, { isEditor, isApplicant: !isEditor })).map((to) => `${from} ${to}`),
    )
  expect(allowed(true)).toEqual(['OPEN ACCEPTED', 'OPEN REJECTED', 'ACCEPTED OPEN', 'REJECTED OPEN'])
  expect(allowed(false)).toEqual(['OPEN CANCELLED', 'ACCEPTED CANCELLED', 'CANCELLED OPEN'])
})

test('an address that is replaced in a posting is no longer sent to its readers', async () => {
  const answers = (address: string) => ({ parentUrl: '', manager: 'posting' as const, values: [{ id: 'jobLocation', values: [address] }] })
  const postingSettings = { type: 'JOB' as const, postingData: answers('Mill Lane 5'), requirementsData: answers('Mill Lane 5') }
  const { _id, url } = addCard({ type: 'posting', title: 'Guide', author: 'anna', postingSettings }, village.chapter)
  await ask('anna', UpdateCard, { cardID: _id, postingSettings: { postingData: answers('Town hall') } })
  expect(JSON.stringify(await ask('cleo', SingleCardByURL, { url }))).not.toContain('Mill Lane')
})

test('a posting closes when its last position is filled, and only its editors see the applications', async () => {
  const postingSettings = { type: 'JOB', status: 'OPEN', totalPositionsCount: 1 } as const
  const posting = addCard({ type: 'posting', title: 'Guide', author: 'anna', postingSettings }, village.chapter)
  const { url } = posting
  const apply = async (who: string) =>
    (await ask(who, ApplyToPosting, { input: { url, data: { values: [{ id: 'applicantMessage', values: [`I am ${who}`] }] } } }))
      .applyToPosting!
  const decide = async (who: string, appId: string, status: ApplicationStatus) =>
    (await ask(who, UpdateApplicationStatus, { appId, status })).updateApplicationStatus!.posting!.postingSettings!

  const [ben, cleo] = [await apply('ben'), await apply('cleo')]
  await expect(apply('ben')).rejects.toThrow('already')
  await expect(decide('ben', ben._id, 'ACCEPTED')).rejects.toThrow("can't be changed")
  expect(await decide('anna', ben._id, 'ACCEPTED')).toMatchObject({ acceptedCount: 1, status: 'CLOSED' })
  await expect(decide('anna', cleo._id, 'ACCEPTED')).rejects.toThrow('All positions are filled')
  await expect(apply('sue')).rejects.toThrow('your own')

  const offer = (totalPositionsCount: number) => ask('anna', UpdateCard, { cardID: posting._id, postingSettings: { totalPositionsCount } })
  await offer(2)
  await decide('anna', cleo._id, 'ACCEPTED')
  await expect(offer(1)).rejects.toThrow('already accepted')
  expect(await decide('anna', cleo._id, 'OPEN')).toMatchObject({ acceptedCount: 1, totalPositionsCount: 2 })
  await offer(1)

  const applicationsFor = async (who: string) =>
    (await ask(who, GetApplicationsFromPosting, { postingUrl: url })).getApplicationsFromPosting!.map(({ user, data }) =>
      user ? `${user._id}: ${data!.values![0].values}` : null,
    )
  expect(await applicationsFor('anna')).toEqual(['ben: I am ben', 'cleo: I am cleo'])
  expect(await applicationsFor('cleo')).toEqual([null, 'cleo: I am cleo'])
  expect(ben._id).not.toContain('ben')

  // Only accepted applicants can see the tasks.
  const pledgeItems = { _id: 'work', pledgeKeys: [{ _id: 'open', label: 'Open the gate', reportingType: 'DONE' as const }] }
  const tasks = addCard({ type: 'task', title: 'Work', author: 'anna', pledgeItems }, posting)
  const report = (who: string) => ask(who, AddPledge, { input: { url: tasks.url, pledgeId: 'open' } })
  expect((await report('ben')).addPledge!.totalPledges).toBe(1)
  await expect(report('cleo')).rejects.toThrow()

  expect(await decide('ben', ben._id, 'CANCELLED')).toMatchObject({ acceptedCount: 0, status: 'OPEN' })
  await expect(report('ben')).rejects.toThrow()

  // The editors learn when a participant cancels, and when they apply again.
  await decide('ben', ben._id, 'OPEN')
  const news = (await ask('anna', GetNotificationsForLoggedInUser)).notificationsForLoggedInUser!.map((each) => each!.messageDetails!.body)
  expect(news.slice(0, 2)).toEqual(['**ben** applied for **Guide**.', '**ben** has cancelled their application for **Guide**.'])
})

test('applicants for a job are told when it is deleted together with its channel', async () => {
  const posting = addCard({ type: 'posting', title: 'Guide', author: 'anna', postingSettings: { status: 'OPEN' } }, village.chapter)
  await ask('ben', ApplyToPosting, { input: { url: posting.url } })
  await ask('anna', UpdateCard, { cardID: village.chapter._id, deleteCard: true })
  const { notificationsForLoggedInUser: news } = await ask('ben', GetNotificationsForLoggedInUser)
  expect(news!.map((each) => each!.messageDetails!.body)).toEqual(['Somebody has deleted **Guide**.'])
})

test('notifications, pledges and search results for a card that belongs to a post lead to the post', async () => {
  const common = { author: 'anna', date: { publish: timestamp() } }
  const call = addCard({ ...common, type: 'mobilization', title: 'Come' }, village.chapter)
  const posting = addCard({ ...common, type: 'posting', title: 'Guide', postingSettings: { type: 'JOB', status: 'OPEN' } }, call)
  const pledge = addCard({ ...common, type: 'pledge', title: 'Walk' }, call)
  const pledgeItems = { _id: 'items', pledgeKeys: [{ _id: 'walk', label: 'Walk', reportingType: 'DONE' as const }] }
  const tasks = addCard({ ...common, type: 'task', title: 'Walk', pledgeItems }, pledge)

  await ask('ben', ApplyToPosting, { input: { url: posting.url } })
  const [notification] = (await ask('anna', GetNotificationsForLoggedInUser)).notificationsForLoggedInUser!
  expect(notification!.messageDetails!.cta!.link).toBe(`/c/${call.url}`)

  await ask('ben', AddPledge, { input: { url: tasks.url, pledgeId: 'walk' } })
  expect((await ask('ben', MyPledges)).myPledges!.results!.map(({ _id }) => _id)).toEqual([call._id])

  cards.update(posting._id, { title: 'Pathfinder' })
  for (const text of ['pathfinder', 'walk']) {
    const { runSearchJob } = await ask('ben', RunSearchJob, { input: { text, filters: ['POST'], limit: 30, scopes: [{}] } })
    expect(runSearchJob!.results!.results!.map(({ entity }) => entity!._id)).toEqual([call._id])
  }
})
