import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type GraphQLInputType, GraphQLNonNull, getNullableType, isInputObjectType, isListType } from 'graphql'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { QueryExecutor } from '../http/execution'
import { idOf } from '../sample/timeline'
import { settings } from '../settings'
import { fillPools, valueFor } from '../testing/allOperations'
import { everyField } from '../testing/everyField'
import { openMarkedData } from '../testing/markedData'

// Hashing is slow on purpose, but runs thousands of times here.
vi.mock(import('../account/password'), async (load) => ({ ...(await load()), hashPassword: async (password) => password }))

let execution: QueryExecutor

beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'heavy-'))
  await openMarkedData()
  execution = new QueryExecutor(buildApiSchema())
  fillPools(idOf('jonas'))
})
afterAll(() => rm(settings.dataFolder, { recursive: true }))

const LONGEST_REQUEST = 900_000
const LONG_TEXT = Array.from({ length: 30_000 }, (_, place) => place.toString(36)).join(' ')
/** How long one request may block the event loop, in ms. */
const MOST = 150

/** Copies of the valid value, each with one member blown up to the size limit of a request. */
function* heavyValues(name: string, type: GraphQLInputType, sound: unknown, depth = 0): Generator<[place: string, value: unknown]> {
  const inner = getNullableType(type)
  if (isListType(inner)) {
    const entry = valueFor(name, new GraphQLNonNull(getNullableType(inner.ofType)), 1, depth)
    const length = Math.floor(LONGEST_REQUEST / ((JSON.stringify(entry) ?? '').length + 1))
    yield [
      `${name} (${length})`,
      Array.from({ length }, (_, place) => (typeof entry === 'string' && place > 0 ? place.toString(36) : entry)),
    ]
    for (const [place, heavy] of heavyValues(name, inner.ofType, (sound as unknown[] | undefined)?.[0], depth)) yield [place, [heavy]]
  } else if (isInputObjectType(inner) && depth < 4) {
    const members = { ...(sound as Record<string, unknown>) }
    for (const field of Object.values(inner.getFields()))
      for (const [place, heavy] of heavyValues(field.name, field.type, members[field.name], depth + 1))
        yield [`${name}.${place}`, { ...members, [field.name]: heavy }]
  } else if (['String', 'ID', 'JSON'].includes(inner.toString())) yield [name, LONG_TEXT]
}

test.each(['query', 'mutation'] as const)('no %s blocks the event loop, however large its variables are', async (kind) => {
  const slow: string[] = []
  const tried = new Set<string>()
  for (const { name, text, variables } of everyField(kind, execution.schema, true)) {
    const sound = Object.fromEntries(variables.map(([each, type]) => [each, valueFor(each, type, 1)]))
    for (const [member, type] of variables)
      for (const [place, heavy] of heavyValues(member, type, sound[member])) {
        // An input type that several mutations share is only tested once.
        const inner = place.split('.').slice(-2).join('.')
        if (place.split('.').length > 2 && tried.has(inner)) continue
        tried.add(inner)
        const asked = { query: text, variables: { ...sound, [member]: heavy } }
        const timeFor = async () => {
          const start = process.cpuUsage().user
          await execution.execute(asked, new Context(idOf('jonas')))
          return (process.cpuUsage().user - start) / 1000
        }
        // The machine may have been busy, so measure again.
        if ((await timeFor()) > MOST && (await timeFor()) > MOST) slow.push(`${name} ${place} ${Math.round(await timeFor())} ms`)
      }
  }
  expect(slow).toEqual([])
})
