import { AttachedCard, AttachedChapter, UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import { AddMessage, CreateMessageThread, UpdateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import {
  CreateUser,
  DeactivateAccount,
  FlagUser,
  ReactivateAccount,
  SendSmsVerificationCode,
  UnblockUser,
  UpdateUser,
  VerifySmsCode,
} from 'qv-core/graphql/user/generated/mutations'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createAccount } from '../account/accounts'
import { setStanding } from '../group/standing'
import { runAsCaller } from '../http/caller'
import { messagesTo } from '../mail/sendMail'
import { feedUrl, users } from '../store/records'
import { ask } from '../testing/api'
import { openTestGroup, type TestGroup } from '../testing/testGroup'

let testGroup: TestGroup
let newcomer: string
let neighbours: string[]

const createNewcomer = (username: string) => createAccount({ type: 'normal', username, profile: { full_name: username } })._id

beforeEach(() => {
  testGroup = openTestGroup()
  newcomer = createNewcomer('stranger')
  neighbours = Array.from({ length: 60 }, () => users.insert({ type: 'normal', profile: {}, created: 0 })._id)
})

afterEach(() => void vi.useRealTimers())

const post = (title: string) => ask(newcomer, AttachedCard, { parentUrl: feedUrl(newcomer), title, body: '', type: 'text' })
const comment = (body: string) => ask(newcomer, AddComment, { streamId: testGroup.chapter.url, body })

async function write(participants: string[], text: string, displayName?: string) {
  const { createMessageThread } = await ask(newcomer, CreateMessageThread, { input: { participants, displayName } })
  return ask(newcomer, AddMessage, { input: { threadId: createMessageThread!._id, text } })
}

/** Starts a conversation with two people, and then adds as many others as wanted. */
async function addToConversation(count: number) {
  const participants = [newcomer, neighbours[0]!, neighbours[1]!]
  const { createMessageThread } = await ask(newcomer, CreateMessageThread, { input: { participants, displayName: 'Pills' } })
  const input = { threadId: createMessageThread!._id, participants: [newcomer, ...neighbours.slice(0, count)] }
  return ask(newcomer, UpdateMessageThread, { input })
}

// Each row: an action, and how many times in a row a new account can do it.
test.each<[string, number, (time: number) => Promise<unknown>]>([
  ['writes public posts', 20, (time) => post(`Pills ${time}`)],
  ['comments', 20, (time) => comment(`Pills ${time}`)],
  ['sends messages to many people', 10, (time) => write([newcomer, neighbours[time]!], 'Pills')],
  ['adds twenty people to conversations', 3, () => addToConversation(22)],
  ['sends messages to one person', 40, () => write([newcomer, neighbours[0]!], 'Pills')],
  ['creates guest accounts', 1000, () => ask(undefined, 'mutation { createEphemeralUser { token } }')],
  ['tries sign-up codes', 300, (time) => ask(undefined, `{ validateChildVerificationCode(code: "XX${time}") }`)],
])('a new account that %s is limited after %i times, and other IP addresses are not affected', async (_, limit, attempt) => {
  // Stop the clock, or limits could refill on a slow machine.
  vi.useFakeTimers({ toFake: ['performance'] })
  let count = 0
  const attempts = runAsCaller('one address', async () => {
    for (; ; count++) await attempt(count)
  })
  await expect(attempts).rejects.toThrow('Please try again in')
  expect(count).toBe(limit)
  newcomer = createNewcomer('other')
  await runAsCaller('another address', () => attempt(0))
})

test('the rate limits let a new account set up a whole school on its first day', async () => {
  setStanding(testGroup.group, newcomer, 'admin')
  await runAsCaller('school', async () => {
    for (let time = 0; time < 100; time++) {
      const { attachedChapter } = await ask(newcomer, AttachedChapter, { parentUrl: testGroup.book.url, title: `Class ${time}` })
      if (time % 2) await ask(newcomer, AttachedCard, { parentUrl: attachedChapter!.url, title: 'Welcome', body: '', type: 'text' })
      await comment('Well done')
    }
  })
})

test('the rate limits let thirty pupils at one IP address sign up by phone within a minute, and be active for a whole lesson', async () => {
  vi.useFakeTimers({ toFake: ['performance', 'Date'], now: Date.now() })
  const signUpByPhone = async (_: unknown, index: number) => {
    const phone = `+141555501${10 + index}`
    expect((await ask(undefined, SendSmsVerificationCode, { input: { phone } })).sendSmsVerificationCode).toMatchObject({ success: true })
    const code = /\d{4}/.exec(messagesTo(phone)[0]!.text)![0]
    const { proof } = (await ask(undefined, VerifySmsCode, { input: { phone, code } })).verifySmsCode!
    const input = { useSMS: true, phoneProof: proof, profile: { firstName: `Pupil ${index}`, phone } }
    const { _id } = (await ask(undefined, CreateUser, { input })).createUser!
    // Each change of how they log in sends an SMS too.
    for (const email of [`pupil${index}@x.org`, `pupil-${index}@x.org`]) await ask(_id, UpdateUser, { _id, email })
    return _id
  }
  await runAsCaller('school', async () => {
    const pupils = await Promise.all(Array.from({ length: 30 }, signUpByPhone))
    const threads = new Map<string, string>()
    for (const pupil of pupils) {
      setStanding(testGroup.group, pupil, 'member')
      const { createMessageThread } = await ask(pupil, CreateMessageThread, { input: { participants: [pupil, 'anna'] } })
      threads.set(pupil, createMessageThread!._id)
    }
    for (let minute = 0; minute < 45; minute++) {
      for (newcomer of pupils) {
        await comment('Good morning')
        for (const text of ['Hello', 'What do we do now?'])
          await ask(newcomer, AddMessage, { input: { threadId: threads.get(newcomer)!, text } })
        if (minute % 3 === 0) await post('My plant')
      }
      vi.advanceTimersByTime(60_000)
    }
  })
})

test("a flood from many new accounts doesn't limit older accounts at the same IP address", async () => {
  const flood = async () => {
    for (let account = 0; account < 40; account++) {
      newcomer = createNewcomer(`pupil ${account}`)
      for (let time = 0; time < 20; time++) await comment('Pills')
    }
  }
  await expect(runAsCaller('school', flood)).rejects.toThrow('Please try again in')
  newcomer = 'ben'
  for (let time = 0; time < 10; time++) await runAsCaller('school', () => comment('Good morning'))
})

/** How often each of the viewer's lists contains the stranger's spam. */
async function countSpam(viewer: string) {
  const lists = {
    feed: '{ newsFeed { title } }',
    chapter: `{ cardByUrl(url: "${testGroup.chapter.url}") { children { title } } }`,
    comments: `{ commentsForCard(url: "${testGroup.chapter.url}") { results { body } } }`,
    search: '{ runSearchJob(input: { text: "pills" }) { results { results { highlights { path } } } } }',
    inbox: '{ getUserMessageThreads { threads { messages { messages { text } } } } }',
    notices: '{ notificationsForLoggedInUser { messageDetails { body } } }',
  }
  const counts = Object.entries(lists).map(async ([name, query]) => {
    const result = JSON.stringify(await ask(viewer, query))
    return [name, result.match(/Pills|"highlights"/g)?.length ?? 0]
  })
  return Object.fromEntries(await Promise.all(counts))
}

test("blocking a user hides their content from the blocker's lists, and suspending them hides it from everybody", async () => {
  await post('Pills')
  await ask('sue', AttachedCard, { parentUrl: testGroup.chapter.url, title: 'Pills of others', body: '', type: 'text' })
  await comment('Pills for [@cleo](qv:userMention:cleo)')
  await write([newcomer, 'cleo'], 'Pills')
  const all = { feed: 2, chapter: 1, comments: 1, search: 4, inbox: 1, notices: 2 }
  const others = { feed: 1, chapter: 1, comments: 0, search: 1, inbox: 0, notices: 0 }
  expect(await countSpam('cleo')).toEqual(all)

  await ask('cleo', FlagUser, { _id: newcomer, reason: 'Spam', block: true })
  expect(await countSpam('cleo')).toEqual(others)
  // Being blocked by an admin hides a user neither from the admin nor from others.
  await ask('sue', FlagUser, { _id: newcomer, reason: 'Spam', block: true })
  for (const viewer of ['ben', 'sue']) expect(await countSpam(viewer)).toMatchObject({ feed: 2, comments: 1 })

  await ask('cleo', UnblockUser, { _id: newcomer })
  expect(await countSpam('cleo')).toEqual(all)
  await ask('sue', DeactivateAccount, { userId: newcomer })
  for (const viewer of ['cleo', 'ben', 'sue']) expect(await countSpam(viewer)).toEqual(others)
})

test("a suspended user's posts, messages and profile are hidden everywhere until the account is reactivated", async () => {
  const { attachedCard } = await post('Pills')
  await write([newcomer, 'cleo', 'ben'], 'Pills', 'Chat')
  const canSee = async (viewer: string | undefined) => {
    const page = await ask(viewer, `{ cardByUrl(url: "${attachedCard!.url}") { title } }`)
    const people = await ask(viewer, '{ runSearchJob(input: { text: "stranger", filters: [USER] }) { results { results { type } } } }')
    return [JSON.stringify(page).includes('Pills'), JSON.stringify(people).includes('USER')]
  }
  const inbox = async () => (await countSpam('cleo')).inbox

  expect([await canSee('cleo'), await canSee(undefined), await inbox()]).toEqual([[true, true], [true, true], 1])
  await ask('sue', DeactivateAccount, { userId: newcomer })
  expect([await canSee('cleo'), await canSee(undefined), await inbox()]).toEqual([[false, false], [false, false], 0])
  // Admins who can reactivate the account still see it.
  expect(await canSee('sue')).toEqual([true, true])
  await ask('sue', ReactivateAccount, { userId: newcomer })
  expect([await canSee('cleo'), await inbox()]).toEqual([[true, true], 1])
})

test('an anonymous post stays visible to a viewer who blocked its author, because its absence would reveal who wrote it', async () => {
  const { url } = testGroup.chapter
  await ask('anna', UpdateCard, { cardUrl: url, displaySocialHeaders: false })
  await ask('ben', AttachedCard, { parentUrl: url, title: 'Pills', body: '', type: 'text' })
  await ask('cleo', FlagUser, { _id: 'ben', reason: 'Spam', block: true })
  expect(await countSpam('cleo')).toMatchObject({ chapter: 1 })
})
