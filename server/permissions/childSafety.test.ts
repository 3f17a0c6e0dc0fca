import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { AddUserToGroup } from 'qv-core/graphql/user/generated/mutations'
import { GetContentForStreams } from 'qv-core/graphql/user/generated/queries'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { comments } from '../conversation/commentRecords'
import { QueryExecutor } from '../http/execution'
import { withPreview } from '../http/pagePreview'
import { settings } from '../settings'
import { cards, type GroupRecord } from '../store/records'
import { operations } from '../testing/allOperations'
import { ask, collectEvents, waitForEvents } from '../testing/api'
import { type ChildScenario, markedIn, openChildScenario, valuesAbout } from '../testing/childScenario'
import { column, tables } from '../testing/markedData'

// Runs every query and mutation as a child and as strangers: neither may find a trace of the other.

let execution: QueryExecutor
let scenario: ChildScenario

beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'children-'))
  scenario = await openChildScenario()
  execution = new QueryExecutor(buildApiSchema())
})
afterAll(() => rm(settings.dataFolder, { recursive: true }))

function poolsFor(viewer: string | undefined) {
  const people = [scenario.child, scenario.guardian, ...Object.values(scenario.strangers), viewer].filter((id) => id !== undefined)
  const ids = tables().flatMap((table) =>
    column(`SELECT _id FROM "${table}" WHERE data LIKE '%childwords%' OR data LIKE '%' || ? || '%' LIMIT 3`, scenario.child),
  )
  return valuesAbout(people, scenario.places, ids)
}

/** A post's title is also part of its URL, which is only returned to people who already have it. */
const withoutUrls = (name: string, value: unknown) => (/^(url|path|href)$/.test(name) && /others/.test(String(value)) ? undefined : value)

/** The marked texts that the viewer gets to see, by operation. */
async function findMarkedTexts(viewer: string | undefined, by: 'child' | 'others', kind: 'query' | 'mutation' = 'query') {
  const found: Record<string, string> = {}
  for (const { name, text, variables } of operations(kind, execution.schema, viewer, poolsFor(viewer)))
    for (const values of variables) {
      const { data } = await execution.execute({ query: text, variables: values }, new Context(viewer))
      const marked = markedIn(JSON.stringify(data ?? null, withoutUrls), by, JSON.stringify(values))
      if (marked.length > 0) found[name] ??= `${marked.join()} for ${JSON.stringify(values)}`
    }
  return found
}

test("a child and the people they know can read each other's posts", async () => {
  expect(Object.keys(await findMarkedTexts(scenario.guardian, 'child')).length).toBeGreaterThan(40)
  expect(Object.keys(await findMarkedTexts(scenario.classmate, 'child')).length).toBeGreaterThan(20)
})

test("classmates can comment on a child's post in their closed group, but not in an open one", async () => {
  const [fair, , owls] = scenario.places as [GroupRecord, GroupRecord, GroupRecord]
  const postIn = (group: GroupRecord) => cards.first({ shelf: group.shelf, author: scenario.child, type: 'text' })!.url
  const comment = (url: string) => ask(scenario.classmate, AddComment, { streamId: url, body: 'Hello!' })
  await comment(postIn(owls))
  await expect(comment(postIn(fair))).rejects.toThrow()
})

test('live updates about a child only reach people who know the child', async () => {
  const [{ _id: groupId }] = scenario.places as [GroupRecord]
  const subscribe = (who: string | undefined) =>
    Promise.all([
      collectEvents(who, 'subscription { commentAdded(urls: ["moonlight-paddle"]) { body creator { profile { full_name } } } }'),
      collectEvents(
        who,
        `subscription { groupMembershipUpdated(groupId: "${groupId}") { members { results { profile { full_name } } } } }`,
      ),
      ...(who
        ? [collectEvents(who, 'subscription($who: ID!) { notificationAdded(userId: $who) { messageDetails { body } } }', { who })]
        : []),
    ])
  const guardianEvents = await subscribe(scenario.guardian)
  const strangerEvents = await Promise.all(Object.values(scenario.strangers).map(subscribe))
  await ask(scenario.child, AddComment, { streamId: 'moonlight-paddle', body: 'childwordslive' })
  for (const remove of [true, false]) await ask(scenario.guardian, AddUserToGroup, { groupId, userId: scenario.child, remove })
  await waitForEvents()
  expect(markedIn(JSON.stringify(guardianEvents), 'child', '')).toContain('live')
  expect(markedIn(JSON.stringify(strangerEvents), 'child', '')).toEqual([])
})

test('comments fetched by id are as protected as those fetched with their card', async () => {
  const input = comments.list({ creator: scenario.child }).map(({ _id }) => ({ _id, collection: Collection.Comment }))
  const canRead = async (who?: string) => markedIn(JSON.stringify(await ask(who, GetContentForStreams, { input })), 'child', '').length > 0
  expect([await canRead(scenario.guardian), await canRead()]).toEqual([true, false])
})

test('link previews reveal nothing about a child', () => {
  const own = cards.list({ author: scenario.child })
  const previews = own.map(({ _id }) => withPreview('<head></head><i></i>', `/c/${_id}`).replaceAll(_id, ''))
  expect(own.length).toBeGreaterThan(3)
  expect(new Set(previews).size).toBe(1)
})

test('no query tells a child anything about strangers', async () => {
  expect(await findMarkedTexts(scenario.child, 'others')).toEqual({})
})

test.each(['a visitor', 'a stranger', 'a stranger in the same groups and events', 'a person blocked by the guardian'])(
  'no query or mutation reveals a child to %s',
  async (who) => {
    expect(await findMarkedTexts(scenario.strangers[who], 'child')).toEqual({})
    expect(await findMarkedTexts(scenario.strangers[who], 'child', 'mutation')).toEqual({})
  },
)
