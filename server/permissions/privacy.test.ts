import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { createAccount } from '../account/accounts'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { QueryExecutor } from '../http/execution'
import { withPreview } from '../http/pagePreview'
import { idOf } from '../sample/timeline'
import { settings } from '../settings'
import { cards, groups } from '../store/records'
import { type Operation, operations } from '../testing/allOperations'
import { MARK, openMarkedData, watchSecrets } from '../testing/markedData'

let execution: QueryExecutor
let stranger: string
let formerMember: string

beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'strangers-'))
  formerMember = await openMarkedData()
  stranger = createAccount({ type: 'normal', username: 'stranger', profile: { full_name: 'A Stranger' } })._id
  execution = new QueryExecutor(buildApiSchema())
})
afterAll(() => rm(settings.dataFolder, { recursive: true }))

/** Text that a viewer sent may be returned to them, immediately or later. */
const sent = new Set<string>()

const withoutSent = (answer: string) => [...sent].reduce((text, own) => text.replaceAll(own, ''), answer)

/** Problems in the results of one operation: marked private text, or an unexpected error. */
async function* problemsOf({ text, variables }: Operation, userId: string | undefined): AsyncGenerator<string> {
  for (const values of variables) {
    const request = JSON.stringify(values)
    for (const own of request.match(/[^"]*secret-\d+[^"]*/gi) ?? []) sent.add(own)
    const { data, errors } = await execution.execute({ query: text, variables: values }, new Context(userId))
    const result = withoutSent(JSON.stringify(data ?? null))
    const leak = MARK.exec(result)
    if (leak) yield `tells ${result.slice(Math.max(leak.index - 60, 0), leak.index + 12)} for ${request}`
    for (const { message, path } of errors ?? [])
      if (/^Variable|went wrong/.test(message)) yield `answers "${message}" at ${path?.join('.')} for ${request}`
  }
}

/** The first problem of each operation that has one. */
async function findProblems(
  kind: 'query' | 'mutation',
  userId: string | undefined,
  checkAfterwards: () => string | undefined = () => undefined,
) {
  const found: Record<string, string> = {}
  for (const operation of operations(kind, execution.schema, userId ?? stranger)) {
    const { value } = await problemsOf(operation, userId).next()
    const problem = value ?? checkAfterwards()
    if (problem) found[operation.name] = problem
  }
  return found
}

test('the queries return private data to people who may see it', async () => {
  const found = await findProblems('query', idOf('noor'))
  expect(Object.keys(found).length).toBeGreaterThan(40)
})

test('link previews contain nothing private', () => {
  const paths = [...cards.list().map(({ _id }) => `/c/${_id}`), ...groups.list().map(({ _id }) => `/g/${_id}`)]
  const previews = new Set(paths.map((path) => withPreview('<head></head><i></i>', path).replaceAll(path, '')))
  expect([...previews].filter((entries) => MARK.test(entries))).toEqual([])
  expect(previews.size).toBeGreaterThan(50)
})

test.each([
  ['a visitor', () => undefined],
  ['a stranger', () => stranger],
  ['a former member', () => formerMember],
])('%s can neither read nor change private data', async (_who, getUserId) => {
  const userId = getUserId()
  expect(await findProblems('query', userId)).toEqual({})
  expect.soft(await findProblems('mutation', userId, watchSecrets())).toEqual({})
  // Repeat the queries: a mutation may have given the user access.
  if (userId) expect(await findProblems('query', userId)).toEqual({})
})
