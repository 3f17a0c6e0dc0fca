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
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'large-'))
  await openMarkedData()
  execution = new QueryExecutor(buildApiSchema())
  fillPools(idOf('jonas'))
})
afterAll(() => rm(settings.dataFolder, { recursive: true }))

const MAX_REQUEST_LENGTH = 900_000
const LONG_TEXT = Array.from({ length: 30_000 }, (_, index) => index.toString(36)).join(' ')
/** How long one request may block the event loop, in ms. */
const MAX_TIME = 150

/** Copies of the valid value, each with another field blown up to the size limit of a request. */
function* largeValues(name: string, type: GraphQLInputType, valid: unknown, depth = 0): Generator<[path: string, value: unknown]> {
  const inner = getNullableType(type)
  if (isListType(inner)) {
    const entry = valueFor(name, new GraphQLNonNull(getNullableType(inner.ofType)), 1, depth)
    const length = Math.floor(MAX_REQUEST_LENGTH / ((JSON.stringify(entry) ?? '').length + 1))
    yield [
      `${name} (${length})`,
      Array.from({ length }, (_, index) => (typeof entry === 'string' && index > 0 ? index.toString(36) : entry)),
    ]
    for (const [path, large] of largeValues(name, inner.ofType, (valid as unknown[] | undefined)?.[0], depth)) yield [path, [large]]
  } else if (isInputObjectType(inner) && depth < 4) {
    const fields = { ...(valid as Record<string, unknown>) }
    for (const field of Object.values(inner.getFields()))
      for (const [path, large] of largeValues(field.name, field.type, fields[field.name], depth + 1))
        yield [`${name}.${path}`, { ...fields, [field.name]: large }]
  } else if (['String', 'ID', 'JSON'].includes(inner.toString())) yield [name, LONG_TEXT]
}

test.each(['query', 'mutation'] as const)('no %s blocks the event loop, however large its variables are', async (kind) => {
  const slow: string[] = []
  const tried = new Set<string>()
  for (const { name, text, variables } of everyField(kind, execution.schema, true)) {
    const valid = Object.fromEntries(variables.map(([each, type]) => [each, valueFor(each, type, 1)]))
    for (const [variable, type] of variables)
      for (const [path, large] of largeValues(variable, type, valid[variable])) {
        // An input type that several mutations share is only tested once.
        const inner = path.split('.').slice(-2).join('.')
        if (path.split('.').length > 2 && tried.has(inner)) continue
        tried.add(inner)
        const request = { query: text, variables: { ...valid, [variable]: large } }
        const measure = async () => {
          const start = process.cpuUsage().user
          await execution.execute(request, new Context(idOf('jonas')))
          return (process.cpuUsage().user - start) / 1000
        }
        // The machine may have been busy, so measure again.
        if ((await measure()) > MAX_TIME && (await measure()) > MAX_TIME) slow.push(`${name} ${path} ${Math.round(await measure())} ms`)
      }
  }
  expect(slow).toEqual([])
})
