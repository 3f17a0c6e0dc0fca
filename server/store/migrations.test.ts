import { cpSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gunzipSync } from 'node:zlib'
import Database from 'libsql'
import { GetCardByURL } from 'qv-core/graphql/card/generated/queries'
import { GetMessagesForThread, GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import '../http/server'
import { stateOf, userCourses } from '../quest/course'
import { ask } from '../testing/api'
import { closeDatabase, db, openDatabase, withDatabase } from './database'
import { migrations } from './migrations'
import { cards, groups, users } from './records'

// Data from a release with format 2: two users with a group, an event, posts, a file, a comment and a conversation.
const stored = gunzipSync(readFileSync(new URL('format-2.db.gz', import.meta.url)))

const current = Math.max(...Object.keys(migrations).map(Number))
const next = current + 1

/** Called while a database is being opened: the migrations have run, but aren't committed. */
let beforeCommit = () => {}
withDatabase(
  () => beforeCommit(),
  () => {},
)

let folder: string
const openCopy = (name: string) => openDatabase(join(folder, name, 'a.db'))

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  folder = mkdtempSync(join(tmpdir(), 'releases-'))
  mkdirSync(join(folder, 'data'))
  writeFileSync(join(folder, 'data', 'a.db'), stored)
  openCopy('data')
})
afterEach(() => {
  delete migrations[next]
  closeDatabase()
  rmSync(folder, { recursive: true })
})

/** Data of format 2, to which a test can add records of that time. */
function openEarlier() {
  mkdirSync(join(folder, 'earlier'))
  const file = join(folder, 'earlier', 'a.db')
  writeFileSync(file, stored)
  const earlier = new Database(file)
  earlier.exec('CREATE TABLE writers (_id TEXT PRIMARY KEY, data TEXT NOT NULL)')
  return {
    store: (table: string, _id: string, record: object) =>
      earlier.prepare(`INSERT INTO ${table} (_id, data) VALUES (?, ?)`).run([_id, JSON.stringify({ _id, url: _id, ...record })]),
    openAgain() {
      earlier.close()
      openCopy('earlier')
    },
  }
}

async function find(text: string) {
  const { _id: userId } = users.list()[0]!
  const { runSearchJob } = await ask(userId, RunSearchJob, { input: { userId, text, limit: 5 } })
  return runSearchJob!.results!.results!.length
}

test('data from an earlier release can be read and searched', async () => {
  const { _id: ben } = users.first({ username: 'ben' })!
  const { cardByUrl } = await ask(ben, GetCardByURL, { url: 'above-the-river' })
  expect(cardByUrl).toMatchObject({ title: 'Above the river', author: { profile: { full_name: 'Anna Berg' } } })
  const { getUserMessageThreads: inbox } = await ask(ben, GetUserMessageThreads, { userId: ben })
  const { getMessagesForThread: conversation } = await ask(ben, GetMessagesForThread, { threadId: inbox!.threads![0]!._id })
  expect(conversation!.messages).toMatchObject([{ text: 'Sunshine!' }, { text: 'Look at this', attachment: { title: 'map.txt' } }])
  expect(groups.first({ username: 'hikers' })!.timeAndPlaceSettings).toMatchObject([
    { _id: expect.any(String), title: 'Breakfast' },
    { _id: expect.any(String), title: 'Up the hill' },
  ])
  expect(await find('river')).toBe(1)
  expect(db().prepare('SELECT record FROM fileUses').all()).toHaveLength(2)
})

test('migration keeps anonymous posts anonymous, and makes pledges as private as their tasks were', () => {
  const { store, openAgain } = openEarlier()
  const hidden = { displaySocialHeaders: false }
  store('cards', 'whispers', { type: 'chapter', library_settings: hidden })
  store('cards', 'open', { type: 'chapter', library_settings: { displaySocialHeaders: true } })
  store('cards', 'by-place', { type: 'text', parent: 'whispers', library_settings: { displaySocialHeaders: true } })
  store('cards', 'by-choice', { type: 'text', parent: 'open', library_settings: hidden })
  store('cards', 'named', { type: 'text', parent: 'open' })
  store('cards', 'call', { type: 'mobilization', parent: 'open' })
  store('cards', 'pledge', { type: 'pledge', parent: 'call' })
  store('cards', 'tasks', { type: 'task', parent: 'pledge', library_settings: { protectionLevel: 'private' } })
  store('users', 'heron', {
    username: 'heron',
    isAnonymous: true,
    profile: { full_name: 'Yasmin Halabi', short_bio: 'From Aleppo', country: 'SY' },
  })
  store('cards', 'feed-heron', { type: 'chapter', title: 'Yasmin Halabi' })
  openAgain()
  const posts = ['by-place', 'by-choice', 'named', 'call'].map((id) => cards.get(id)!)
  expect(posts.map(({ isAnonymous }) => isAnonymous)).toEqual([true, true, undefined, undefined])
  expect(posts[3]!.library_settings).toEqual({ protectionLevel: 'private' })
  expect([users.get('heron')!.profile, cards.get('feed-heron')!.title]).toEqual([{ full_name: 'heron', country: 'SY' }, 'heron'])
})

test('migration keeps the progress in a course when levels and steps get ids', () => {
  const { store, openAgain } = openEarlier()
  const level = (name: string) => ({ _id: name, steps: [{ _id: `${name} one` }, { _id: `${name} two` }] })
  store('cards', 'kite', { type: 'course', courseItems: { levels: ['first', 'second'].map(level) } })
  const rawProgress = [
    { type: 'level_complete', level: 1, step: 2 },
    { type: 'step_complete', level: 2, step: 1 },
  ]
  store('userCourses', 'taken', { courseId: 'kite', currentState: { level: 2, step: 1 }, rawProgress })
  openAgain()
  expect(stateOf(userCourses.get('taken')!)).toEqual({ level: 2, step: 1 })
})

test("migration makes the blocks of a group's pages independent of its founder", () => {
  const { store, openAgain } = openEarlier()
  store('cards', 'shelf', { type: 'shelf', author: 'founder', group: 'picnic' })
  store('cards', 'address', { type: 'dynamic', author: 'founder', shelf: 'shelf' })
  store('cards', 'posted', { type: 'dynamic', author: 'member', shelf: 'shelf' })
  openAgain()
  expect(['address', 'posted'].map((id) => cards.get(id)!.author)).toEqual(['picnic', 'member'])
})

test('migration removes the former names of personal feeds, and the addresses of events that have moved online', () => {
  const { store, openAgain } = openEarlier()
  for (const id of ['kim', 'lou']) store('users', id, { username: 'eve-stone', profile: { full_name: 'Kim' } })
  store('cards', 'feed-kim', { type: 'chapter', title: 'Eve Stone', author: 'kim' })
  store('cards', 'feed-lou', { type: 'chapter', title: 'Kitchen diary', author: 'lou' })
  store('writers', 'feed-lou/title', { record: 'feed-lou', user: 'lou' })
  const eventOverviewDetails = { eventLocationSettings: { type: 'virtual', venue: { name: 'Kitchen' } } }
  store('cards', 'event', { type: 'event', eventOverviewDetails })
  const timeAndPlaceSettings = [{ _id: 'talk', ...eventOverviewDetails }]
  store('groups', 'event', { username: 'event', settings: {}, profile: { full_name: 'Fair' }, eventOverviewDetails, timeAndPlaceSettings })
  openAgain()
  expect(['feed-kim', 'feed-lou'].map((id) => cards.get(id)!.title)).toEqual(['Kim', 'Kitchen diary'])
  const event = groups.get('event')!
  for (const session of [cards.get('event')!.eventOverviewDetails, event.eventOverviewDetails, event.timeAndPlaceSettings![0]])
    expect(session!.eventLocationSettings).toEqual({ type: 'virtual' })
})

test('a migration is applied completely or not at all, and an older release refuses to open newer data', async () => {
  const names = () => users.list({}, { order: 'username' }).map(({ username }) => users.first({ username })?.username)
  const rename: (typeof migrations)[number] = (changeEach) => {
    changeEach('notYetThere', () => {})
    changeEach('users', (user) => {
      user.username += '2'
      user.profile.full_name += ' Second'
    })
  }
  migrations[next] = rename
  // The files as a process that is killed during the migration would leave them.
  beforeCommit = () => cpSync(join(folder, 'data'), join(folder, 'killed'), { recursive: true })
  openCopy('data')
  beforeCommit = () => {}
  const copy = `a.db.format-${current}`
  expect(readdirSync(join(folder, 'killed'))).toContain(copy)
  writeFileSync(join(folder, 'killed', `${copy}.part`), 'half')

  delete migrations[next]
  openCopy('killed')
  expect([names(), await find('second')]).toEqual([['anna', 'ben'], 0])
  for (const _ of ['the next start', 'the one after it']) {
    migrations[next] = rename
    openCopy('killed')
    expect([names(), await find('second')]).toEqual([['anna2', 'ben2'], 2])
    delete migrations[next]
    expect(() => openCopy('killed')).toThrow('newer release')
  }
  openDatabase(join(folder, 'killed', copy))
  expect(names()).toEqual(['anna', 'ben'])
})
