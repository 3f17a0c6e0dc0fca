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

// How often somebody who came today can do it at a stretch.
test.each<[string, number, (time: number) => Promise<unknown>]>([
  ['posts what everybody reads', 20, (time) => post(`Pills ${time}`)],
  ['comments', 20, (time) => comment(`Pills ${time}`)],
  ['writes to many people', 10, (time) => write([stranger, neighbours[time]!], 'Pills')],
  ['writes to one person', 40, () => write([stranger, neighbours[0]!], 'Pills')],
  ['opens accounts', 1000, () => ask(undefined, 'mutation { createEphemeralUser { token } }')],
  ['tries codes', 300, (time) => ask(undefined, `{ validateChildVerificationCode(code: "XX${time}") }`)],
])('a stranger %s %i times, and nobody elsewhere waits for that', async (_, most, attempt) => {
  // On a busy machine somebody could have rested meanwhile.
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

test('a teacher sets up her school on her first day', async () => {
  setStanding(village.group, stranger, 'admin')
  await runAsCaller('school', async () => {
    for (let time = 0; time < 100; time++) {
      const { attachedChapter } = await ask(stranger, AttachedChapter, { parentUrl: village.book.url, title: `Class ${time}` })
      if (time % 2) await ask(stranger, AttachedCard, { parentUrl: attachedChapter!.url, title: 'Welcome', body: '', type: 'text' })
      await comment('Well done')
    }
  })
})

test('whoever has many new accounts keeps nobody from writing who has been at his place for longer', async () => {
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

/** How often each list of a person names the pills that the stranger sells. */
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

test('what somebody wrote leaves the lists of one person when the two part, and of everybody when others close his account', async () => {
  await post('Pills')
  await ask('sue', AttachedCard, { parentUrl: village.chapter.url, title: 'Pills of others', body: '', type: 'text' })
  await comment('Pills for [@cleo](qv:userMention:cleo)')
  await write([stranger, 'cleo'], 'Pills')
  const all = { feed: 2, chapter: 1, comments: 1, search: 4, inbox: 1, notices: 2 }
  const others = { feed: 1, chapter: 1, comments: 0, search: 1, inbox: 0, notices: 0 }
  expect(await found('cleo')).toEqual(all)

  await ask('cleo', FlagUser, { _id: stranger, reason: 'Spam', block: true })
  expect(await found('cleo')).toEqual(others)
  // Who is blocked by those who look after a place doesn't hide from them, nor from anybody else.
  await ask('sue', FlagUser, { _id: stranger, reason: 'Spam', block: true })
  for (const viewer of ['ben', 'sue']) expect(await found(viewer)).toMatchObject({ feed: 2, comments: 1 })

  await ask('cleo', FlagUser, { _id: stranger, reason: 'Spam', block: false })
  expect(await found('cleo')).toEqual(all)
  await ask('sue', DeactivateAccount, { userId: stranger })
  for (const viewer of ['cleo', 'ben', 'sue']) expect(await found(viewer)).toEqual(others)
})

test('what others closed is closed at its own address and in chats, and there again with the account', async () => {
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
  // Whoever can open the account again finds it.
  expect(await seen('sue')).toEqual([true, true])
  await ask('sue', ReactivateAccount, { userId: stranger })
  expect([await seen('cleo'), await inbox()]).toEqual([[true, true], 1])
})

test('an anonymous post stays for whom its author has blocked, or it would tell whose it is', async () => {
  const { url } = village.chapter
  await ask('anna', UpdateCard, { cardUrl: url, displaySocialHeaders: false })
  await ask('ben', AttachedCard, { parentUrl: url, title: 'Pills', body: '', type: 'text' })
  await ask('cleo', FlagUser, { _id: 'ben', reason: 'Spam', block: true })
  expect(await found('cleo')).toMatchObject({ chapter: 1 })
})
