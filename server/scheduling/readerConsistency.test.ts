import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { Context } from '../api/context'
import { runMutation } from '../api/runMutation'
import { buildApiSchema } from '../api/schema'
import { setStanding } from '../group/standing'
import { QueryExecutor } from '../http/execution'
import { connections } from '../people/connection'
import { fillWithSample } from '../sample'
import { idOf } from '../sample/timeline'
import { settings } from '../settings'
import { closeDatabase, openDatabase, transaction } from '../store/database'
import { type CardRecord, cardRoles, cards, type GroupRecord, groups, pairId, users } from '../store/records'
import { type Operation, operations } from '../testing/allOperations'
import { valuesAbout } from '../testing/childScenario'

// Writer and reader run in one process here, each with its own instances of all modules and so its own caches.

const CHANGES = 300
/** More than fit into the table of changes, from which readers update their caches. */
const MANY_CHANGES = 10_100

/** Seeded, so that every run is the same. */
let state = 7
const chance = () => {
  state = (state * 48271) % 2147483647
  return state / 2147483647
}
const oneOf = <Item>(list: readonly Item[]): Item => list[Math.floor(chance() * list.length)]!

interface QueryRequest {
  query: string
  variables: Record<string, unknown>
}
/** A context without a session counts as logged out. */
const sessionOf = (userId: string | undefined) => (userId === undefined ? undefined : { id: 'one', userId, issued: Date.now() })
let writer: QueryExecutor
let people: string[]
let testGroups: GroupRecord[]
let posts: CardRecord[]
let queries: Operation[]
let read: (viewer: string | undefined, request: QueryRequest) => Promise<string | undefined>

async function openReader(file: string): Promise<typeof read> {
  vi.resetModules()
  const [{ buildApiSchema }, { QueryExecutor }, { executeAsReader }, { openForReading }] = await Promise.all([
    import('../api/schema'),
    import('../http/execution'),
    import('./readerThreads'),
    import('../store/database'),
  ])
  openForReading(file)
  const execution = new QueryExecutor(buildApiSchema())
  return async (viewer, request) => {
    const result = await executeAsReader(execution, { ...request, operationName: null, session: sessionOf(viewer), caller: 'here' })
    return result && Buffer.from(result).toString()
  }
}

beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'reading-'))
  const file = join(settings.dataFolder, 'quorvane.db')
  openDatabase(file)
  await fillWithSample()
  writer = new QueryExecutor(buildApiSchema())
  read = await openReader(file)
  people = (['noor', 'alma', 'ruth', 'mei', 'greta'] as const).map(idOf)
  testGroups = groups.list({}, { limit: 6 })
  posts = cards.list({ shelf: testGroups.flatMap(({ shelf }) => shelf ?? []) }, { limit: 60 })
  const ids = posts.map(({ _id }) => _id)
  // Sampling queries have random results.
  queries = operations('query', writer.schema, undefined, valuesAbout(people, testGroups, ids)).filter(
    ({ name }) => !/sampling/i.test(name),
  )
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
})
afterAll(async () => {
  vi.useRealTimers()
  closeDatabase()
  await rm(settings.dataFolder, { recursive: true })
})

/** Makes a random change to what people may see or do. */
function changeSomething(person: string, other: string) {
  const group = groups.get(oneOf(testGroups)._id)!
  const post = oneOf(posts)._id
  const changes: (() => unknown)[] = [
    () => setStanding(group, person, oneOf(['admin', 'member', 'requested', undefined])),
    () => setStanding(group, person, oneOf(['member', undefined])),
    () => runMutation(person, 'flagUser', { _id: other, block: true }),
    () => runMutation(person, 'unblockUser', { _id: other }),
    () => {
      const connection = connections.get(pairId(person, other))
      for (const [user, friend] of [
        [person, other],
        [other, person],
      ] as const)
        if (connection) connections.remove(pairId(user, friend))
        else connections.insert({ _id: pairId(user, friend), user, other: friend, status: 'connected' } as never)
    },
    () => groups.update(group._id, { settings: { ...group.settings, protectionLevel: oneOf(['public', 'private', 'secret']) } }),
    () => users.update(person, { accountStatus: oneOf(['active', 'active', 'inactive']) }),
    () => {
      const _id = pairId(post, person)
      if (cardRoles.get(_id)) cardRoles.remove(_id)
      else cardRoles.insert({ _id, card: post, user: person, role: oneOf(['admin', 'view']) } as never)
    },
    () => cards.update(post, { isArchived: chance() < 0.5 }),
    () => runMutation(person, 'addComment', { input: { streamId: post, body: `Comment ${chance()}` } }),
    // Readers must never see a change that was rolled back.
    () =>
      transaction(() => {
        users.update(person, { isUserSuperAdmin: true })
        throw new Error('rolled back')
      }),
  ]
  try {
    oneOf(changes)()
  } catch {
    // Some people aren't allowed to make some changes.
  }
}

/** Compares the results of a random query. Returns 0 if the reader left it to the writer. */
async function compare(viewer: string | undefined) {
  const { name, text, variables } = oneOf(queries)
  const request = { query: text, variables: oneOf(variables) }
  const readerResult = await read(viewer, request)
  // Some queries need the writer, for example to count attempts at a code.
  if (readerResult === undefined) return 0
  const writerResult = await writer.execute(request, new Context(viewer, sessionOf(viewer)))
  expect(readerResult, name).toBe(JSON.stringify(writerResult))
  return 1
}

test('reader threads and the main thread return the same results right after permissions have changed', async () => {
  let compared = 0
  for (let change = 0; change < CHANGES; change++) {
    const [person, other] = [oneOf(people), oneOf(people)]
    if (person !== other) changeSomething(person, other)
    for (const viewer of [person, other, undefined]) compared += await compare(viewer)
  }
  expect(compared).toBeGreaterThan(CHANGES * 2)
})

test('a reader thread that was idle during thousands of changes still returns current results', async () => {
  for (let change = 0; change < CHANGES; change++) changeSomething(people[change % 5]!, people[(change + 1) % 5]!)
  for (let count = 0; count < MANY_CHANGES; count++) users.update(idOf('lena'), { active: count } as never)
  for (let query = 0; query < CHANGES; query++) await compare(oneOf(people))
})

test('a reader thread leaves a very expensive query to the main thread, which can pause between fields', async () => {
  let people = '_id'
  for (let depth = 0; depth < 6; depth++) people = `_id groups(limit: 50) { results { members(limit: 50) { results { ${people} } } } }`
  const request = (fields: string) => ({ query: `{ currentUser { ${fields} } }`, variables: {} })
  expect(await read(idOf('alma'), request('_id'))).toBeDefined()
  expect(await read(idOf('alma'), request(people))).toBeUndefined()
})
