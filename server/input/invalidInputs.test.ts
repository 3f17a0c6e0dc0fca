import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type GraphQLInputType, getNullableType, isInputObjectType, isListType, isNonNullType } from 'graphql'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { QueryExecutor } from '../http/execution'
import { idOf } from '../sample/timeline'
import { settings } from '../settings'
import { fillPools, valueFor } from '../testing/allOperations'
import { everyField, type RootFieldOperation } from '../testing/everyField'
import { column, openMarkedData, tables } from '../testing/markedData'

// Hashing is slow on purpose, but runs thousands of times here.
vi.mock(import('../account/password'), async (load) => ({ ...(await load()), hashPassword: async (password) => password }))

let execution: QueryExecutor
let log: ReturnType<typeof vi.spyOn>

beforeAll(async () => {
  log = vi.spyOn(console, 'error').mockImplementation(() => {})
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'odd-'))
  await openMarkedData()
  execution = new QueryExecutor(buildApiSchema())
  fillPools(idOf('jonas'))
})
afterAll(() => rm(settings.dataFolder, { recursive: true }))

const TEXTS = ['', '\0', `'"%_*(`, 'constructor', '__proto__', 'W3RydWUsIngiXQ', '\ud800', '😀'.repeat(99), '/files/%/%', 'https://', '-1']
const NUMBERS = [0, -1, 2 ** 31 - 1, -(2 ** 31)]
const UNUSUAL: Record<string, unknown[]> = {
  ID: TEXTS,
  String: TEXTS,
  Int: NUMBERS,
  Float: [0.1, -1, 1e300],
  Date: ['', 'soon', {}, '-271821-04-20T00:00:00.000Z', '+275760-09-13T00:00:00.000Z'],
  JSON: [true, 0, '', [], {}, [null], JSON.parse('{ "__proto__": { "constructor": 1 } }')],
}
let turn = 0

/** Copies of the valid value, each with an unusual value in another place. */
function* unusualValues(type: GraphQLInputType, valid: unknown, depth = 0): Generator<unknown> {
  const inner = getNullableType(type)
  if (!isNonNullType(type)) yield null
  if (isListType(inner)) {
    yield []
    for (const unusual of unusualValues(inner.ofType, (valid as unknown[] | undefined)?.[0], depth)) yield [unusual]
  } else if (isInputObjectType(inner) && depth < 4) {
    const fields = { ...(valid as Record<string, unknown>) }
    for (const { name, type: own } of Object.values(inner.getFields()))
      for (const unusual of unusualValues(own, fields[name], depth + 1)) yield { ...fields, [name]: unusual }
  } else {
    const unusual = UNUSUAL[inner.toString()] ?? []
    // Input types have many fields, so each field gets only one unusual value.
    if (depth === 0) yield* unusual
    else if (unusual.length > 0) yield unusual[turn++ % unusual.length]
  }
}

const tried = new Set<string>()
function* variablesToTry({ variables }: RootFieldOperation): Generator<Record<string, unknown>> {
  for (const round of [0, 1]) {
    const valid = Object.fromEntries(variables.map(([name, type]) => [name, valueFor(name, type, round)]))
    for (const [name, type] of variables) {
      // The same field of a record is only tested once.
      const attempt = `${round} ${name}`
      if (tried.has(attempt)) continue
      if (name.includes('_')) tried.add(attempt)
      for (const unusual of unusualValues(type, valid[name])) yield { ...valid, [name]: unusual }
    }
  }
}

/** The first logged error of each kind, with the operation that caused it. */
async function findErrors(kind: 'query' | 'mutation', userId: string) {
  const errors: Record<string, string> = {}
  for (const question of everyField(kind, execution.schema, kind === 'mutation')) {
    for (const variables of variablesToTry(question)) {
      log.mockClear()
      await execution.execute({ query: question.text, variables }, new Context(userId))
      const [error] = log.mock.calls
      if (error) errors[`${error}`] ??= `${question.name} ${JSON.stringify(variables).slice(0, 300)} ${(error[1] as Error).stack}`
    }
  }
  return errors
}

test('unusual input values never cause an internal error', async () => {
  expect(await findErrors('query', idOf('ruth'))).toEqual({})
  expect(await findErrors('mutation', idOf('ruth'))).toEqual({})
})

const URL_FIELDS = /(url|link|image|picture|icon|thumb|media|video|document|website|source)$/i

/** The value with a script in place of every URL in it. */
function withScripts(value: unknown, name = ''): unknown {
  if (typeof value === 'string') return URL_FIELDS.test(name) ? ' java\tScript:run()' : value
  if (Array.isArray(value)) return value.map((each) => withScripts(each, name))
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(Object.entries(value).map(([own, each]) => [own, withScripts(each, own)]))
}

test('no mutation stores a URL that runs a script', async () => {
  for (const { text, variables } of everyField('mutation', execution.schema, true))
    for (const round of [0, 1, 3, 4]) {
      const valid = Object.fromEntries(variables.map(([name, type]) => [name, valueFor(name, type, round)]))
      for (const name of Object.keys(valid)) {
        const fields = valid[name] instanceof Object && !Array.isArray(valid[name]) ? Object.keys(valid[name]) : [undefined]
        for (const field of fields) {
          const unusual = field
            ? { ...(valid[name] as object), [field]: withScripts((valid[name] as Record<string, unknown>)[field], field) }
            : withScripts(valid[name], name)
          await execution.execute({ query: text, variables: { ...valid, [name]: unusual } }, new Context(idOf('ruth')))
        }
      }
    }
  expect(
    tables().flatMap((table) =>
      column(
        `SELECT '${table} ' || substr(data, max(instr(data, 'Script:run') - 200, 1), 230) FROM "${table}" WHERE data LIKE '%Script:run()%'`,
      ),
    ),
  ).toEqual([])
})
