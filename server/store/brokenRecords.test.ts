import { expect, test, vi } from 'vitest'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { comments } from '../conversation/commentRecords'
import { messages, participants, threads } from '../conversation/threadRecords'
import { QueryExecutor } from '../http/execution'
import { notifications } from '../notification/notificationRecords'
import { idOf } from '../sample/timeline'
import { operations } from '../testing/allOperations'
import { openMarkedData } from '../testing/markedData'
import type { Collection, Stored } from './collection'
import { cards, groups, memberships, users } from './records'

/** Fields that every record has, because all writes set them. */
const REQUIRED_FIELDS = ['_id', 'url', 'username', 'profile', 'settings', 'pledgeKeys']

/** For each optional field that occurs in the collection, adds a copy of a record in which it is null. */
function addBroken(collection: Collection<Stored>) {
  const examples = new Map<string, Record<string, unknown>>()
  for (const item of collection.list())
    for (const [name, value] of Object.entries(item)) {
      const fields = value instanceof Object && !Array.isArray(value) ? Object.keys(value) : []
      for (const path of [name, ...fields.map((inner) => `${name} ${inner}`)]) examples.set(path, item as never)
    }
  for (const [path, item] of examples) {
    const [name = '', inner] = path.split(' ')
    if (REQUIRED_FIELDS.includes(inner ?? name)) continue
    const unique = Object.fromEntries(['url', 'username'].flatMap((each) => (item[each] ? [[each, `${collection.name} ${path}`]] : [])))
    const value = inner ? { ...(item[name] as object), [inner]: null } : null
    collection.insert({ ...item, ...unique, _id: `without ${path}`, [name]: value } as Stored)
  }
}

test('a record with missing fields never makes a query fail for other records', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  await openMarkedData()
  for (const collection of [cards, users, groups, memberships, comments, messages, threads, participants, notifications])
    addBroken(collection as unknown as Collection<Stored>)
  users.update(idOf('noor'), { isUserSuperAdmin: true })

  const execution = new QueryExecutor(buildApiSchema())
  const failures: Record<string, unknown> = {}
  for (const userId of [idOf('noor'), idOf('alma')])
    for (const { name, text, variables } of operations('query', execution.schema, idOf('jonas')))
      for (const values of variables) {
        log.mockClear()
        await execution.execute({ query: text, variables: values }, new Context(userId))
        // An error inside a list only affects that one entry.
        for (const [path, cause] of log.mock.calls) if (!/\.\d+(\.|$)/.test(path)) failures[name] ??= (cause as Error).stack
      }
  expect(failures).toEqual({})
})
