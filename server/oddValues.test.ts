import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type GraphQLInputType, getNullableType, isInputObjectType, isListType, isNonNullType } from 'graphql'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { buildApi } from './api'
import { Context } from './context'
import { Execution } from './http/execution'
import { idOf } from './sample/story'
import { settings } from './settings'
import { everyField, type FieldQuestion } from './strangers/everyField'
import { openMarkedTown } from './strangers/markedTown'
import { fillPools, valueFor } from './strangers/questions'

// Its cost is meant, but not a thousand times.
vi.mock(import('./account/password'), async (load) => ({ ...(await load()), hashPassword: async (password) => password }))

let execution: Execution
let log: ReturnType<typeof vi.spyOn>

beforeAll(async () => {
  log = vi.spyOn(console, 'error').mockImplementation(() => {})
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'odd-'))
  await openMarkedTown()
  execution = new Execution(buildApi())
  fillPools(idOf('jonas'))
})
afterAll(() => rm(settings.dataFolder, { recursive: true }))

const TEXTS = ['', '\0', `'"%_*(`, 'constructor', '__proto__', 'W3RydWUsIngiXQ', '\ud800', '😀'.repeat(99), '/files/%/%', 'https://', '-1']
const NUMBERS = [0, -1, 2 ** 31 - 1, -(2 ** 31)]
const ODD: Record<string, unknown[]> = {
  ID: TEXTS,
  String: TEXTS,
  Int: NUMBERS,
  Float: [0.1, -1, 1e300],
  Date: ['', 'soon', {}, '-271821-04-20T00:00:00.000Z', '+275760-09-13T00:00:00.000Z'],
  JSON: [true, 0, '', [], {}, [null], JSON.parse('{ "__proto__": { "constructor": 1 } }')],
}
let turn = 0

/** The sound value with one odd thing in it, at each place in turn. */
function* oddValues(type: GraphQLInputType, sound: unknown, depth = 0): Generator<unknown> {
  const inner = getNullableType(type)
  if (!isNonNullType(type)) yield null
  if (isListType(inner)) {
    yield []
    for (const odd of oddValues(inner.ofType, (sound as unknown[] | undefined)?.[0], depth)) yield [odd]
  } else if (isInputObjectType(inner) && depth < 4) {
    const members = { ...(sound as Record<string, unknown>) }
    for (const { name, type: own } of Object.values(inner.getFields()))
      for (const odd of oddValues(own, members[name], depth + 1)) yield { ...members, [name]: odd }
  } else {
    const odd = ODD[inner.toString()] ?? []
    // Inputs have so many members that each gets one of them.
    if (depth === 0) yield* odd
    else if (odd.length > 0) yield odd[turn++ % odd.length]
  }
}

const tried = new Set<string>()
function* calls({ variables }: FieldQuestion): Generator<Record<string, unknown>> {
  for (const round of [0, 1]) {
    const sound = Object.fromEntries(variables.map(([name, type]) => [name, valueFor(name, type, round)]))
    for (const [name, type] of variables) {
      // What a record is asked is the same wherever it is met.
      const place = `${round} ${name}`
      if (tried.has(place)) continue
      if (name.includes('_')) tried.add(place)
      for (const odd of oddValues(type, sound[name])) yield { ...sound, [name]: odd }
    }
  }
}

test.each(['query', 'mutation'] as const)(
  'every %s answers odd values with a plain sentence',
  async (kind) => {
    const context = new Context(idOf('ruth'))
    const faults: Record<string, unknown> = {}
    for (const question of everyField(kind, execution.schema, kind === 'mutation')) {
      for (const variables of calls(question)) {
        log.mockClear()
        await execution.answer({ query: question.text, variables }, context)
        const [fault] = log.mock.calls
        if (fault) faults[`${fault}`] ??= `${question.name} ${JSON.stringify(variables).slice(0, 300)} ${(fault[1] as Error).stack}`
      }
    }
    expect(faults).toEqual({})
  },
  120_000,
)
