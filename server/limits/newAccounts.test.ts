import { AttachedCard, AttachedChapter, UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import { AddMessage, CreateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import { DeactivateAccount, FlagUser, ReactivateAccount } from 'qv-core/graphql/user/generated/mutations'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createAccount } from '../account/accounts'
import { setStanding } from '../group/standing'
import { runAsCaller } from '../http/caller'
import { feedUrl, users } from '../store/records'
import { ask } from '../testing/api'
import { openTestGroup, type TestGroup } from '../testing/testGroup'

let village: TestGroup
let stranger: string
let neighbours: string[]

const newcomer = (username: string) => createAccount({ type: 'normal', username, profile: { full_name: username } })._id

beforeEach(() => {
  village = openTestGroup()
  stranger = newcomer('stranger')
  neighbours = Array.from({ length: 60 }, () => users.insert({ type: 'normal', profile: {}, created: 0 })._id)
})

afterEach(() => void vi.useRealTimers())

const post = (title: string) => ask(stranger, AttachedCard, { parentUrl: feedUrl(stranger), title, body: '', type: 'text' })
const comment = (body: string) => ask(stranger, AddComment, { streamId: village.chapter.url, body })

async function write(participants: string[], text: string, displayName?: string) {
  const { createMessageThread } = await ask(stranger, CreateMessageThread, { input: { participants, displayName } })
  return ask(stranger, AddMessage, { input: { threadId: createMessageThread!._id, text } })
}

// How many times in a row a new account can do each of these.
test.each<[string, number, (time: number) => Promise<unknown>]>([
  ['writes public posts', 20, (time) => post(`Pills ${time}`)],
  ['comments', 20, (time) => comment(`Pills ${time}`)],
  ['sends messages to many people', 10, (time) => write([stranger, neighbours[time]!], 'Pills')],
  ['sends messages to one person', 40, () => write([stranger, neighbours[0]!], 'Pills')],
  ['creates guest accounts', 1000, () => ask(undefined, 'mutation { createEphemeralUser { token } }')],
  ['tries sign-up codes', 300, (time) => ask(undefined, `{ validateChildVerificationCode(code: "XX${time}") }`)],
])('a new account that %s is limited after %i times, and other IP addresses are not affected', async (_, most, attempt) => {
  // Stop the clock, or limits could refill on a slow machine.
  vi.useFakeTimers({ toFake: ['performance'] })
  let time = 0
  const attempts = runAsCaller('his place', async () => {
    for (; ; time++) await attempt(time)
  })
  await expect(attempts).rejects.toThrow('Please try again in')
  expect(time).toBe(most)
  stranger = newcomer('other')
  await runAsCaller('another place', () => attempt(0))
})

test('a new account can set up a whole school on its first day', async () => {
  setStanding(village.group, stranger, 'admin')
  await runAsCaller('school', async () => {
    for (let time = 0; time < 100; time++) {
      const { attachedChapter } = await ask(stranger, AttachedChapter, { parentUrl: village.book.url, title: `Class ${time}` })
      if (time % 2) await ask(stranger, AttachedCard, { parentUrl: attachedChapter!.url, title: 'Welcome', body: '', type: 'text' })
      await comment('Well done')
    }
  })
})

test("a flood from many new accounts doesn't limit older accounts at the same IP address", async () => {
  const flood = async () => {
    for (let account = 0; account < 40; account++) {
      stranger = newcomer(`pupil ${account}`)
      for (let time = 0; time < 20; time++) await comment('Pills')
    }
  }
  await expect(runAsCaller('school', flood)).rejects.toThrow('Please try again in')
  stranger = 'ben'
  for (let time = 0; time < 10; time++) await runAsCaller('school', () => comment('Good morning'))
})

/** How often each of the viewer's lists contains the stranger's spam. */
async function found(viewer: string) {
  const lists = {
    feed: '{ newsFeed { title } }',
    chapter: `{ cardByUrl(url: "${village.chapter.url}") { children { title } } }`,
    comments: `{ commentsForCard(url: "${village.chapter.url}") { results { body } } }`,
    search: '{ runSearchJob(input: { text: "pills" }) { results { results { highlights { path } } } } }',
    inbox: '{ getUserMessageThreads { threads { messages { messages { text } } } } }',
    notices: '{ notificationsForLoggedInUser { messageDetails { body } } }',
  }
  const counts = Object.entries(lists).map(async ([name, query]) => {
    const told = JSON.stringify(await ask(viewer, query))
    return [name, told.match(/Pills|"highlights"/g)?.length ?? 0]
  })
  return Object.fromEntries(await Promise.all(counts))
}

test("blocking a user hides their content from the blocker's lists, and suspending them hides it from everybody", async () => {
  await post('Pills')
  await ask('sue', AttachedCard, { parentUrl: village.chapter.url, title: 'Pills of others', body: '', type: 'text' })
  await comment('Pills for [@cleo](qv:userMention:cleo)')
  await write([stranger, 'cleo'], 'Pills')
  const all = { feed: 2, chapter: 1, comments: 1, search: 4, inbox: 1, notices: 2 }
  const others = { feed: 1, chapter: 1, comments: 0, search: 1, inbox: 0, notices: 0 }
  expect(await found('cleo')).toEqual(all)

  await ask('cleo', FlagUser, { _id: stranger, reason: 'Spam', block: true })
  expect(await found('cleo')).toEqual(others)
  // Being blocked by an admin hides a user neither from the admin nor from others.
  await ask('sue', FlagUser, { _id: stranger, reason: 'Spam', block: true })
  for (const viewer of ['ben', 'sue']) expect(await found(viewer)).toMatchObject({ feed: 2, comments: 1 })

  await ask('cleo', FlagUser, { _id: stranger, reason: 'Spam', block: false })
  expect(await found('cleo')).toEqual(all)
  await ask('sue', DeactivateAccount, { userId: stranger })
  for (const viewer of ['cleo', 'ben', 'sue']) expect(await found(viewer)).toEqual(others)
})

test("a suspended user's posts, messages and profile are hidden everywhere until the account is reactivated", async () => {
  const { attachedCard } = await post('Pills')
  await write([stranger, 'cleo', 'ben'], 'Pills', 'Chat')
  const seen = async (viewer: string | undefined) => {
    const page = await ask(viewer, `{ cardByUrl(url: "${attachedCard!.url}") { title } }`)
    const people = await ask(viewer, '{ runSearchJob(input: { text: "stranger", filters: [USER] }) { results { results { type } } } }')
    return [JSON.stringify(page).includes('Pills'), JSON.stringify(people).includes('USER')]
  }
  const inbox = async () => (await found('cleo')).inbox

  expect([await seen('cleo'), await seen(undefined), await inbox()]).toEqual([[true, true], [true, true], 1])
  await ask('sue', DeactivateAccount, { userId: stranger })
  expect([await seen('cleo'), await seen(undefined), await inbox()]).toEqual([[false, false], [false, false], 0])
  // Admins who can reactivate the account still see it.
  expect(await seen('sue')).toEqual([true, true])
  await ask('sue', ReactivateAccount, { userId: stranger })
  expect([await seen('cleo'), await inbox()]).toEqual([[true, true], 1])
})

test('an anonymous post stays visible to a viewer who blocked its author, or its absence would reveal who wrote it', async () => {
  const { url } = village.chapter
  await ask('anna', UpdateCard, { cardUrl: url, displaySocialHeaders: false })
  await ask('ben', AttachedCard, { parentUrl: url, title: 'Pills', body: '', type: 'text' })
  await ask('cleo', FlagUser, { _id: 'ben', reason: 'Spam', block: true })
  expect(await found('cleo')).toMatchObject({ chapter: 1 })
})
