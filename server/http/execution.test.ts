import { createHash } from 'node:crypto'
import { beforeAll, expect, test } from 'vitest'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { comments } from '../conversation/commentRecords'
import { openDatabase } from '../store/database'
import { cards, groups, memberships, pairId, users } from '../store/records'
import { QueryExecutor } from './execution'

let execution: QueryExecutor

beforeAll(() => {
  openDatabase(':memory:')
  execution = new QueryExecutor(buildApiSchema())
})

const run = async (query: string) => {
  const { data, errors } = await execution.execute({ query }, new Context(undefined))
  return errors?.map(({ message }) => message).join() ?? data
}

test('excessively large queries and results are rejected or cut off', async () => {
  const people = Array.from({ length: 20 }, (_, number) => `person ${number}`)
  for (const _id of people) users.insert({ _id, type: 'normal', profile: { full_name: _id, full_bio: 'long '.repeat(1000) }, created: 0 })
  for (const _id of ['choir', 'rowers', 'bakers']) {
    groups.insert({
      _id,
      username: _id,
      profile: { full_name: _id },
      settings: { protectionLevel: 'public' },
      shelf: null,
      created: 0,
      active: 0,
    })
    for (const user of people) memberships.insert({ _id: pairId(_id, user), group: _id, user, standing: 'member', since: 0 })
  }
  const within = (inner: string, times: number): string =>
    times > 0 ? `members { results { groups { results { _id ${within(inner, times - 1)} } } } }` : inner
  const about = (inner: string) => `{ groupById(_id: "choir") { ${inner} } }`

  expect(await run(about(within('username', 1)))).toMatchObject({ groupById: { members: {} } })
  // Each list entry has its own budget: expensive ones are cut off, the others are complete.
  expect(JSON.stringify(await run(about(within('username', 6)))).length).toBeLessThan(10_000_000)
  const bios = Array.from({ length: 1000 }, (_, number) => `bio${number}: full_bio`)
  expect(JSON.stringify(await run(about(`members { results { profile { ${bios} } } }`))).length).toBeLessThan(10_000_000)
  const writes = Array.from({ length: 50 }, (_, number) => `w${number}: createEphemeralUser { token }`)
  expect(await run(`mutation { ${writes} }`)).toBe('The query is too large.')
  expect(users.count({ type: 'ephemeral' })).toBe(0)
  expect(await run('{ __schema { types { fields { type { fields { type { name } } } } } } }')).toMatch('introspection')
})

test('persisted queries are cached up to a total size, and the least recently used are dropped first', async () => {
  const length = 700_000
  const queryOf = (name: string) => `query ${name} { __typename } #${'.'.repeat(length)}`
  const byHash = async (name: string) => {
    const sha256Hash = createHash('sha256').update(queryOf(name)).digest('hex')
    const { data } = await execution.execute({ extensions: { persistedQuery: { sha256Hash } } }, new Context(undefined))
    return data !== undefined
  }
  for (const name of ['a', 'b', 'c', 'd']) await run(queryOf(name))
  expect(await byHash('a')).toBe(true)
  await run(queryOf('e'))
  expect(await Promise.all(['a', 'b', 'c', 'd', 'e'].map(byHash))).toEqual([true, false, true, true, true])
})

test('a long mutation lets other requests run between its fields', async () => {
  users.insert({ _id: 'eve', type: 'normal', profile: { full_name: 'Eve' }, created: 0 })
  cards.insert({ _id: 'post', url: 'post', type: 'text', parent: null, shelf: null, author: 'eve' })
  const context = new Context('eve', undefined, 'eve')
  await context.waitForTurn()
  const mutations = Array.from({ length: 20 }, (_, number) => `c${number}: updateCard(input: { cardUrl: "post", body: $body }) { _id }`)
  const variables = { body: '['.repeat(100_000) }
  const served: string[] = []
  const mutated = execution.execute({ query: `mutation ($body: String) { ${mutations} }`, variables }, context).then(({ errors }) => {
    expect(errors).toBeUndefined()
    served.push('eve')
  })
  const other = new Context(undefined, undefined, 'other').waitForTurn().then(() => served.push('other'))
  await Promise.all([mutated, other])
  expect(served).toEqual(['other', 'eve'])
})

test('a mutation whose result is too large is reported as done, and the mutations after it are rejected', async () => {
  users.insert({ _id: 'ida', type: 'normal', profile: { full_name: 'Ida', full_bio: 'x'.repeat(90_000) }, created: 0 })
  cards.insert({ _id: 'notice', url: 'notice', type: 'text', parent: null, shelf: null, author: 'ida' })
  const bios = Array.from({ length: 100 }, (_, number) => `bio${number}: full_bio`)
  const comment = (body: string, fields: string) => `addComment(input: { streamId: "notice", body: "${body}" }) { ${fields} }`
  const query = `mutation { first: ${comment('One', `_id creator { profile { ${bios} } }`)} second: ${comment('Two', '_id')} }`
  const { data, errors } = await execution.execute({ query }, new Context('ida'))
  expect(data).toMatchObject({ first: { _id: expect.any(String) }, second: null })
  expect(errors?.map(({ path, message }) => [path, message])).toEqual([[['second'], 'This request asks for too much at once.']])
  expect(comments.list({}).map(({ body }) => body)).toEqual(['One'])
})
