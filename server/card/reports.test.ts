import { DismissReports, FlagContent } from 'qv-core/graphql/card/generated/mutations'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { setStanding } from '../group/standing'
import { notifications } from '../notification/notificationRecords'
import { createPersonalFeed, personalFeedOf } from '../people/personalFeed'
import { type UserRecord, users } from '../store/records'
import { ask } from '../testing/api'
import { addPosts, openTestGroup, type TestGroup } from '../testing/testGroup'
import { setMark } from './marks'
import { addCard } from './tree'

const DAY = 24 * 60 * 60 * 1000

let village: TestGroup
beforeEach(() => {
  village = openTestGroup()
})

function addMembers(names: string[], { daysAgo = 30, ...more }: Partial<UserRecord> & { daysAgo?: number } = {}) {
  for (const _id of names)
    users.insert({ _id, type: 'normal', profile: { full_name: _id }, isVerified: true, created: Date.now() - daysAgo * DAY, ...more })
  return names
}

const report = (people: string[], url: string) => Promise.all(people.map((who) => ask(who, FlagContent, { url, reason: 'Spam' })))

async function see(who: string | undefined, url: string) {
  const { defaultHidden, isHiddenByReports } = (await ask(who, SingleCardByURL, { url })).cardByUrl!
  return { defaultHidden, isHiddenByReports }
}
const isHidden = async (url: string) => (await see('cleo', url)).defaultHidden

test('three reports hide a post until an admin shows it again, and then only new reports count', async () => {
  const [{ url }] = addPosts(village.chapter, 'post')
  const reporters = addMembers(['dora', 'emil', 'finn'])
  await report(reporters.slice(0, 2), url)
  expect(await see('dora', url)).toEqual({ defaultHidden: true, isHiddenByReports: false })
  expect(await isHidden(url)).toBe(false)
  await report(reporters, url)
  for (const who of ['cleo', undefined, 'ben']) expect(await see(who, url)).toEqual({ defaultHidden: true, isHiddenByReports: false })
  for (const who of ['anna', 'sue']) expect(await see(who, url)).toEqual({ defaultHidden: false, isHiddenByReports: true })

  await expect(ask('ben', DismissReports, { url })).rejects.toThrow('Only an administrator can show this again.')
  expect((await ask('anna', DismissReports, { url })).dismissReports).toMatchObject({ defaultHidden: false, isHiddenByReports: false })
  expect(await isHidden(url)).toBe(false)
  expect((await see('dora', url)).defaultHidden).toBe(true)

  await report([...reporters, ...addMembers(['gita', 'hugo'])], url)
  expect(await isHidden(url)).toBe(false)
  await report(addMembers(['ida']), url)
  expect(await isHidden(url)).toBe(true)
})

test.each([
  ['unconfirmed accounts', false, { isVerified: false }, 10],
  ['accounts that are newer than the post', false, { daysAgo: -1 }, 0],
  ['accounts from the last days', false, { daysAgo: 3 }, 10],
  ['accounts from the last days in a new community', true, { daysAgo: 3 }, 0],
  ['accounts that are older than a week', true, { daysAgo: 8 }, 10],
])('three reports from %s hide a post: %s', async (_, hides, account, established) => {
  addMembers(Array.from({ length: established }, (_, at) => `member${at}`))
  const [{ url }] = addPosts(village.chapter, 'post')
  await report(addMembers(['dora', 'emil', 'finn'], account), url)
  expect(await isHidden(url)).toBe(hides)
})

test("a member's reports only count for five posts at a time, until an admin deletes one of these posts", async () => {
  const posts = addPosts(village.chapter, ...Array.from({ length: 7 }, (_, at) => `post${at}`)).map(({ url }) => url)
  const reporters = addMembers(['dora', 'emil', 'finn'])
  for (const url of posts.slice(0, 6)) await report(reporters, url)
  expect(await Promise.all(posts.map(isHidden))).toEqual([true, true, true, true, true, false, false])
  for (const cardUrl of posts.slice(0, 2))
    await ask('anna', 'mutation ($cardUrl: String!) { updateCard(input: { cardUrl: $cardUrl, deleteCard: true }) { _id } }', { cardUrl })
  await report(reporters, posts[6]!)
  expect(await isHidden(posts[6]!)).toBe(true)
})

test("super admins learn that a group's only active admin has deactivated their account, and get its reports", async () => {
  const [{ url }] = addPosts(village.chapter, 'post')
  await ask('anna', 'mutation { deactivateAccount }')
  await report(addMembers(['dora']), url)
  expect(notifications.list().map(({ user, messageDetails }) => [user, messageDetails.body])).toEqual([
    ['sue', '**Hikers** no longer has an active administrator. Please choose another one.'],
    ['sue', '**dora** has reported **post**: Spam (ben)'],
  ])
})

test('a report says who wrote what, in case the author deletes the post, but not who wrote an anonymous one', async () => {
  const add = (title: string, isAnonymous: boolean) =>
    addCard({ type: 'text', title, url: title, body: 'She lives at *Mill Lane 4*.', author: 'ben', isAnonymous }, village.chapter)
  for (const { url } of [add('gossip', false), add('rumour', true)]) await report(['cleo'], url)
  expect(notifications.list().map(({ messageDetails }) => messageDetails.body)).toEqual([
    '**cleo** has reported **gossip**: Spam (ben: She lives at Mill Lane 4.)',
    '**cleo** has reported **rumour**: Spam (She lives at Mill Lane 4.)',
  ])
})

test("a child's report of a post in a group whose admins don't know the child reaches the super admins", async () => {
  const { url } = addCard({ type: 'text', title: 'Join us', url: 'join-us', author: 'anna' }, village.chapter)
  setStanding(village.group, 'ben', 'admin')
  users.insert({ _id: 'kim', type: 'child', guardian: 'cleo', profile: { full_name: 'Kim' }, created: 0 })
  await report(['kim'], url)
  expect(notifications.list().map(({ user }) => user)).toEqual(['sue'])
})

test("reports of a post in a personal feed reach the super admins despite blocks, and its author can't dismiss them", async () => {
  createPersonalFeed(users.get('ben')!)
  setMark('block', 'dora', 'sue')
  const [{ url }] = addPosts(personalFeedOf(users.get('ben')!)!, 'post')
  await report(addMembers(['dora', 'emil', 'finn']), url)
  expect(notifications.list().map(({ user }) => user)).toEqual(['sue', 'sue', 'sue'])
  expect(await see('ben', url)).toEqual({ defaultHidden: true, isHiddenByReports: false })
  await expect(ask('ben', DismissReports, { url })).rejects.toThrow('Only an administrator')
  await ask('sue', DismissReports, { url })
  expect(await isHidden(url)).toBe(false)
})
