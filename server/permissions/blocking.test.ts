import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { createAccount } from '../account/accounts'
import { Context } from '../api/context'
import { runMutation } from '../api/runMutation'
import { buildApiSchema } from '../api/schema'
import { tickets } from '../commerce/order'
import { createGroup } from '../group/changes'
import { setStanding } from '../group/standing'
import { QueryExecutor } from '../http/execution'
import { notifications } from '../notification/notificationRecords'
import { fillWithSample } from '../sample'
import { idOf } from '../sample/timeline'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { cards, type GroupRecord, users } from '../store/records'
import { operations } from '../testing/allOperations'
import { ask, collectEvents, waitForEvents } from '../testing/api'
import { channelIn, markedIn, postAround, sayEverywhere, valuesAbout } from '../testing/childScenario'
import { column, tables } from '../testing/markedData'

// Runs every query as two adults, one of whom has blocked the other: outside of their shared groups, neither may find a trace of the other.

let execution: QueryExecutor
const people = {} as Record<'one' | 'other', string>
/** Both people are members of the closed and the open group. Each of them also speaks at an event. */
let closedGroup: GroupRecord
let openGroup: GroupRecord
let places: GroupRecord[]

const person = (name: string) =>
  createAccount({ type: 'normal', username: name, isVerified: true, profile: { full_name: `${name}wordsfirstname` } })._id

beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'parted-'))
  openDatabase(':memory:')
  await fillWithSample()
  const ruth = users.get(idOf('ruth'))!
  for (const name of ['one', 'other'] as const) people[name] = person(name)
  const { one, other } = people
  const openSettings = { protectionLevel: 'public', groupChatroom: true, recommendations: true } as const
  closedGroup = createGroup(ruth, { name: 'Owls', settings: { protectionLevel: 'private', approvalRequired: true, groupChatroom: true } })
  openGroup = createGroup(ruth, { name: 'Fair', settings: openSettings })
  const createEventOf = (speaker: string) => {
    const session = { startTime: '2030-01-01T10:00:00Z', speakerSettings: { aliases: [{ type: 'alias_user', url: speaker }] } }
    const group = createGroup(ruth, { name: 'Show', subtype: 'event', settings: openSettings, eventOverviewDetails: session })
    tickets.insert({ order: '', product: '', group: group._id, owner: speaker, purchaser: speaker, transferToken: null })
    setStanding(group, speaker, 'member')
    return group
  }
  const events = { one: createEventOf(one), other: createEventOf(other) }
  places = [closedGroup, openGroup, ...Object.values(events)]
  for (const group of [closedGroup, openGroup]) for (const _id of [one, other]) setStanding(group, _id, 'member')

  postAround(ruth, places.map(channelIn))
  runMutation(one, 'followUser', { _id: other })
  runMutation(one, 'createMessageThread', { input: { participants: [one, other, idOf('mei')] } })
  const postAsBoth = () => {
    for (const name of ['one', 'other'] as const) sayEverywhere(people[name], name, [openGroup, events[name]].map(channelIn))
  }
  // Both post before and after the block.
  postAsBoth()
  runMutation(one, 'flagUser', { _id: other, block: true })
  postAsBoth()
  execution = new QueryExecutor(buildApiSchema())
})
afterAll(() => rm(settings.dataFolder, { recursive: true }))

function pools() {
  const everybody = Object.values(people)
  const ids = tables().flatMap((table) =>
    everybody.flatMap((id) => column(`SELECT _id FROM "${table}" WHERE data LIKE '%' || ? || '%' LIMIT 3`, id)),
  )
  return valuesAbout(everybody, places, ids)
}

/** Leaves out fields that may show the other person: shared conversations, the list of blocked users, and URLs that contain a title. */
const withoutSharedFields = (name: string, value: unknown) => (/^(participants|blockedUsers|url|path|href)$/.test(name) ? undefined : value)
/** Tags and organizations may appear: everybody can add new ones, and everybody can choose from all of them. */
const SHARED = ['tag', 'organization']

async function findMarkedTexts(viewer: string, by: 'one' | 'other') {
  const found: Record<string, string> = {}
  for (const { name, text, variables } of operations('query', execution.schema, viewer, pools()))
    for (const values of variables) {
      const { data } = await execution.execute({ query: text, variables: values }, new Context(viewer))
      const sent = JSON.stringify(values)
      const marked = markedIn(JSON.stringify(data ?? null, withoutSharedFields), by, sent).filter((what) => !SHARED.includes(what))
      if (marked.length > 0) found[name] ??= `${marked.join()} for ${sent}`
    }
  return found
}

const membersOf = async (viewer: string, { _id }: GroupRecord) => {
  const { groupById } = await ask<{ groupById: { members: { results: { _id: string }[] }; totalMembers: number } }>(
    viewer,
    'query($_id: String) { groupById(_id: $_id) { totalMembers members { results { _id } } } }',
    { _id },
  )
  return [groupById.members.results.map((member) => member._id).sort(), groupById.totalMembers]
}

test('after one user has blocked another, they still see each other in a closed group, but not in an open one', async () => {
  const { one, other } = people
  for (const viewer of [one, other]) {
    expect(await membersOf(viewer, closedGroup)).toEqual([[one, other].sort(), 3])
    expect(await membersOf(viewer, openGroup)).toEqual([[viewer], 2])
  }
  expect(await membersOf(idOf('ruth'), openGroup)).toEqual([[one, other].sort(), 3])
})

test.each([
  ['the blocked person', 'other', 'one'],
  ['the person who blocked them', 'one', 'other'],
] as const)('after one user has blocked another, no query reveals the other person to %s', async (_who, viewer, by) => {
  // In the closed group they would still see each other.
  for (const _id of Object.values(people)) setStanding(closedGroup, _id, undefined)
  expect(await findMarkedTexts(people[viewer], by)).toEqual({})
})

test("when notifications are marked as read, the live update doesn't reveal blocked people", async () => {
  const { one, other } = people
  for (const [viewer, by] of [
    [one, 'other'],
    [other, 'one'],
  ] as const) {
    const events = await collectEvents(viewer, 'subscription { unreadNotifications { count read { messageDetails { body } } } }')
    expect(notifications.list({ user: viewer, unread: 1 }).some(({ messageDetails }) => messageDetails.body?.includes(`${by}words`))).toBe(
      true,
    )
    await ask(viewer, 'mutation { markNotificationsRead { _id } }')
    await waitForEvents()
    expect(events.length).toBeGreaterThan(0)
    expect(markedIn(JSON.stringify(events), by, '')).toEqual([])
  }
})

test('after one user has blocked another, everybody else still sees both', async () => {
  for (const by of ['one', 'other'] as const) expect(Object.keys(await findMarkedTexts(idOf('mei'), by)).length).toBeGreaterThan(40)
})

test.each(['an open', 'a closed'])('at an event in %s group, a blocked person only sees the other if they are an admin', async (kind) => {
  const { one, other } = people
  const group = kind === 'an open' ? openGroup : closedGroup
  const event = cards.first({ shelf: group.shelf, type: 'event', author: idOf('ruth') })!
  for (const _id of [one, other]) {
    setStanding(group, _id, 'member')
    runMutation(_id, 'rsvpToEvent', { cardUrl: event.url, status: 'GOING' })
  }
  const guests = async () => {
    const query =
      '{ cardByUrl(url: "URL") { eventAttendance { user { _id } } } getEventAttendance(cardUrl: "URL") { results { user { _id } } } }'
    const { cardByUrl, getEventAttendance } = await ask<Record<string, Record<string, { user: { _id: string } }[]>>>(
      other,
      query.replaceAll('URL', event.url),
    )
    return [cardByUrl!.eventAttendance, getEventAttendance!.results].map((list) => list!.some(({ user }) => user._id === one))
  }
  expect(await guests()).toEqual([false, false])
  setStanding(group, other, 'admin')
  expect(await guests()).toEqual([true, true])
})

test('among the guests of a closed event, a person who has blocked another still sees them, but not the other way round', async () => {
  const { one, other } = people
  const [ruth, { settings }] = [users.get(idOf('ruth'))!, closedGroup]
  const school = createGroup(ruth, { name: 'School', settings })
  setStanding(school, one, 'admin')
  const event = createGroup(ruth, { name: 'Trip', subtype: 'event', settings }, school)
  for (const _id of [one, other]) setStanding(event, _id, 'member')
  expect(await membersOf(one, event)).toEqual([[one, other].sort(), 3])
  expect(await membersOf(other, event)).toEqual([[other], 2])
})

test('a person who has blocked an admin sees whose group it is, but a person who was blocked by one does not', async () => {
  const { one, other } = people
  const seesAdmin = async (viewer: string, admin: string) => {
    setStanding(openGroup, viewer, 'member')
    setStanding(openGroup, admin, 'admin')
    const query = `{ groupById(_id: "${openGroup._id}") { owners { results { _id } } } }`
    const { groupById } = await ask<{ groupById: { owners: { results: { _id: string }[] } } }>(viewer, query)
    return groupById.owners.results.some(({ _id }) => _id === admin)
  }
  expect(await seesAdmin(one, other)).toBe(true)
  // Blocking the admin as well reveals nothing.
  runMutation(other, 'flagUser', { _id: one, block: true })
  expect(await seesAdmin(other, one)).toBe(false)
})

test('blocking somebody back only reveals the closed groups that both belong to', async () => {
  const { one, other } = people
  const { flagUser } = await ask<{ flagUser: { groups: { results: object[] } } }>(
    other,
    `mutation { flagUser(_id: "${one}", block: true) { groups { results { _id } } } }`,
  )
  expect(flagUser.groups.results).toEqual([{ _id: closedGroup._id }])
})

test('people who have blocked the founder of an event still see when and where it takes place', async () => {
  const founder = users.get(people.one)!
  const input = { name: 'Picnic', subtype: 'event', settings: { protectionLevel: 'public' } } as const
  const template = createGroup(founder, input)
  for (const event of [template, createGroup(founder, input, undefined, template)]) {
    const { card } = await ask<{ card: { children: object[] } }>(
      people.other,
      `{ card: cardByUrl(url: "${channelIn(event).channel}") { children { subtype author { _id } } } }`,
    )
    expect(card.children).toContainEqual({ subtype: 'Group Info Card', author: { _id: event._id } })
  }
})
