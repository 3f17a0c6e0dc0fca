import { GetChildrenCards } from 'qv-core/graphql/card/generated/queries'
import {
  AddGroupToUser,
  AddUserToGroup,
  BulkInviteUsersByEmail,
  CancelEmailInviteToGroup,
  CreateGroup,
  CreateUser,
  DeleteGroup,
  FlagUser,
  SetGroupDashboard,
  SwitchActiveGroup,
  UpdateGroup,
  VerifyEmail,
} from 'qv-core/graphql/user/generated/mutations'
import {
  GetEventGroup,
  GetEventSpeakers,
  GetGroupCustomFieldCsv,
  GroupById,
  GroupByShortCode,
  GroupDashboard,
  GroupMembership,
  ListGroups,
  MyGroups,
  PaginatedGroupTemplates,
} from 'qv-core/graphql/user/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { addCard } from '../card/tree'
import { storeFile, urlOfFile } from '../files/fileStore'
import { messagesTo } from '../mail/sendMail'
import { notifications } from '../notification/notificationRecords'
import { findOrAddOrganization } from '../people/organizations'
import { openDatabase } from '../store/database'
import { cards, groups, memberships, pairId, users } from '../store/records'
import { ask } from '../testing/api'
import { bookOf, dashboardOf } from './shelf'
import { setStanding } from './standing'

const question = { id: 'diet', type: 'shortanswer', prompt: 'What do you eat?', required: true } as const

beforeEach(() => {
  openDatabase(':memory:')
  for (const _id of ['boss', 'anna', 'ben'])
    users.insert({
      _id,
      type: 'normal',
      profile: { full_name: _id },
      email: `${_id}@x.org`,
      isVerified: true,
      created: 0,
      isUserSuperAdmin: _id === 'boss',
    })
})

const createTestGroup = async (input: object, by = 'boss') =>
  (await ask(by, CreateGroup, { input: { name: 'Cooks', ...input } })).createGroup!._id
const dashboard = async (who: string | undefined, _id: string) => (await ask(who, GroupDashboard, { _id })).groupById!

function join(group: string, user: string) {
  memberships.insert({ _id: pairId(group, user), group, user, standing: 'member', since: Date.now() })
}

test('guests of an event group are notified of a new date, of a new place if they may know it, and of its cancellation', async () => {
  const at = (startTime: string, formatted_address = 'Village hall') => ({
    eventOverviewDetails: {
      startTime,
      eventLocationSettings: { venue: { location: { formatted_address } } },
      timeZone: { name: 'Europe/Zurich' },
    },
  })
  const _id = await createTestGroup({
    name: 'Soup',
    subtype: 'event',
    settings: { protectionLevel: 'private' },
    ...at('2050-01-09T14:00:00Z'),
  })
  join(_id, 'anna')
  const respond = (standing: 'notGoing' | 'interested') => {
    memberships.remove(pairId(_id, 'ben'))
    memberships.insert({ _id: pairId(_id, 'ben'), group: _id, user: 'ben', standing, since: 0 })
  }
  const change = (input: object) => ask('boss', UpdateGroup, { input: { _id, ...input } })
  respond('notGoing')
  await change({ summary: 'Pumpkin', ...at('2050-01-09T14:00:00Z') })
  expect(messagesTo('anna@x.org')).toHaveLength(0)
  await change(at('2050-01-16T14:00:00Z'))
  expect(messagesTo('anna@x.org')[0]!.text).toContain('Sunday, January 16, 2050 at 3:00 PM')
  expect(notifications.list({ user: 'anna' })[0]!.messageDetails.body).toContain('**Soup** has a new date or place')
  respond('interested')
  await change(at('2050-01-16T14:00:00Z', 'The quay'))
  expect(messagesTo('anna@x.org')[0]!.text).toContain('The quay')
  expect([...messagesTo('ben@x.org'), ...messagesTo('boss@x.org')]).toHaveLength(0)
  await ask('boss', DeleteGroup, { _id })
  expect(['anna', 'ben', 'boss'].map((who) => messagesTo(`${who}@x.org`)[0]?.subject)).toEqual([
    'Called off: Soup',
    'Called off: Soup',
    undefined,
  ])
})

test('people who are invited to a private event see where it takes place', async () => {
  const eventOverviewDetails = { eventLocationSettings: { venue: { location: { formatted_address: 'Village hall' } } } }
  const _id = await createTestGroup({ subtype: 'event', settings: { protectionLevel: 'private' }, eventOverviewDetails })
  const read = async () => JSON.stringify(await ask('ben', GetEventGroup, { _id }))
  expect(await read()).not.toContain('Village hall')
  await ask('boss', AddUserToGroup, { groupId: _id, userId: 'ben' })
  expect(await read()).toContain('Village hall')
})

test('a new group has a shelf, dashboards and its founder as admin, and nobody else can find it', async () => {
  const _id = await createTestGroup({ settings: { shortCode: 'cook', groupChatroom: true } })
  const group = await dashboard('boss', _id)
  expect(group).toMatchObject({
    currentUserIsDirectAdmin: true,
    settings: { protectionLevel: 'secret', shortCode: 'COOK' },
    shelf: { loggedInUserCanEdit: true },
    membersDashboardSource: { title: 'Members' },
    publicDashboardSource: { title: 'Public' },
    channelsBook: { title: 'Channels' },
    chatroom: { __typename: 'MessageThread' },
  })
  await expect(createTestGroup({ settings: { shortCode: 'Cook' } })).rejects.toThrow('taken')
  await expect(createTestGroup({}, 'anna')).rejects.toThrow('administrators of the platform')
  await expect(createTestGroup({ parentId: _id }, 'anna')).rejects.toThrow('administrators of the group')
  expect((await ask('anna', MyGroups, {})).myGroups!.results).toEqual([])
})

test("a group made from a template gets copies of the template's chapters", async () => {
  const template = await createTestGroup({ name: 'Pattern', isTemplate: true, settings: { protectionLevel: 'private' } })
  const shelf = cards.get(groups.get(template)!.shelf)!
  const rules = addCard({ type: 'chapter', title: 'Rules', isTemplate: true }, cards.first({ parent: shelf._id, subtype: 'DIRECTORY' }))
  addCard({ type: 'text', title: 'Who we are', isTemplate: true }, rules)
  expect((await ask('anna', PaginatedGroupTemplates, {})).paginatedGroupTemplates!.results).toMatchObject([{ _id: template }])
  expect((await ask('anna', ListGroups, { searchQuery: 'Pattern' })).listGroups).toEqual([])
  const _id = await createTestGroup({ templateId: template })
  const copied = cards.first({ shelf: groups.get(_id)!.shelf, type: 'chapter', subtype: null })
  expect(copied).toMatchObject({ title: 'Rules', author: 'boss', isTemplate: false })
  const input = { parentUrl: cards.get(groups.get(_id)!.shelf)!.url, types: ['text'], templatesOnly: true }
  expect((await ask('boss', GetChildrenCards, { input })).getChildrenCards!.results).toMatchObject([{ title: 'Who we are' }])
  expect(groups.get(_id)).toMatchObject({ fromTemplate: template, settings: { protectionLevel: 'secret' } })
})

test('a group made from a template gets the chapters, template posts and settings that its founder can view', async () => {
  const template = await createTestGroup({ name: 'Repair café', settings: { protectionLevel: 'private' } })
  const book = (subtype: Parameters<typeof bookOf>[1]) => bookOf(groups.get(template)!, subtype)!
  const bench = addCard({ type: 'chapter', title: 'Bench', url: 'bench', prompt: 'What is broken?' }, book('CHANNELS'))
  const tools = addCard({ type: 'chapter', title: 'Tools', library_settings: { cardAggregation: ['bench', 'money'] } }, book('CHANNELS'))
  const closed = { protectionLevel: 'private' as const, accessRoleWhitelist: ['admin'] }
  addCard({ type: 'chapter', title: 'Money', url: 'money', library_settings: closed }, book('CHANNELS'))
  addCard({ type: 'text', title: 'Toaster clinic', author: 'ben' }, bench)
  addCard({ type: 'text', title: 'What we mend', author: 'boss', isTemplate: true }, bench)
  const front = dashboardOf(groups.get(template)!, 'PUBLIC_DASHBOARD')!
  addCard(
    {
      type: 'linktile',
      title: 'Doors',
      author: 'boss',
      aliases: [
        { url: 'bench', type: 'chapter' },
        { url: 'money', type: 'chapter' },
      ],
    },
    front,
  )
  addCard({ type: 'linktile', title: 'My favourites', author: 'ben' }, front)
  const settings = {
    dashboards: [{ url: 'bench' }],
    subscriptions: [tools.url, 'money'],
    tocSettings: { rankOrder: [{ key: tools.url, value: 1 }] },
  }
  await ask('boss', UpdateGroup, { input: { _id: template, isTemplate: true, settings } })

  const parentId = await createTestGroup({ name: 'Bird walks', settings: { protectionLevel: 'private' } })
  setStanding(groups.get(parentId)!, 'anna', 'admin')
  const made = groups.get(await createTestGroup({ templateId: template, parentId }, 'anna'))!
  const copies = cards.list({ shelf: made.shelf }).filter(({ type, subtype }) => type !== 'shelf' && !subtype)
  expect(copies.map(({ title, author }) => `${title} by ${author}`).sort()).toEqual(
    ['Bench', 'Doors', 'Tools', 'What we mend'].map((title) => `${title} by anna`),
  )
  const copy = (title: string) => copies.find((card) => card.title === title)!
  expect(copy('Bench')).toMatchObject({ prompt: 'What is broken?', url: expect.not.stringMatching(/^bench$/) })
  expect(copy('Tools').library_settings).toEqual({ cardAggregation: [copy('Bench').url] })
  expect(copy('Doors').aliases).toEqual([{ url: copy('Bench').url, type: 'chapter' }])
  expect(made.settings).toMatchObject({
    dashboards: [{ url: copy('Bench').url }],
    subscriptions: [copy('Tools').url],
    tocSettings: { rankOrder: [{ key: copy('Tools').url, value: 1 }] },
  })
})

test('what a viewer can read of a group depends on their membership and its protection level', async () => {
  const settings = { shortCode: 'COOK', registrationTitle: 'Hello', customSignupFields: [question], adminChatroom: true }
  const _id = await createTestGroup({ summary: 'We cook', settings: { ...settings, protectionLevel: 'private' } })
  join(_id, 'ben')
  addCard({ type: 'text', body: 'Inside', author: 'ben' }, dashboardOf(groups.get(_id)!, 'DASHBOARD'))
  addCard({ type: 'text', body: 'Outside', author: 'boss' }, dashboardOf(groups.get(_id)!, 'PUBLIC_DASHBOARD'))

  const read = async (who: string | undefined) => {
    const group = await dashboard(who, _id)
    const people = (await ask(who, GroupMembership, { _id })).groupById!
    return [
      group.settings!.shortCode,
      group.settings!.registrationTitle,
      group.membersDashboard!.results!.length,
      group.publicDashboard!.results!.length,
      people.members!.results!.length,
      people.memberRequests,
      group.adminChatroom !== null,
    ]
  }
  expect(await read('boss')).toEqual(['COOK', 'Hello', 1, 1, 1, [], true])
  expect(await read('ben')).toEqual(['COOK', 'Hello', 1, 1, 1, null, false])
  expect(await read('anna')).toEqual([null, 'Hello', 0, 1, 0, null, false])
  groups.update(_id, { settings: { ...groups.get(_id)!.settings, protectionLevel: 'secret' } })
  expect(await read('anna')).toEqual([null, null, 0, 0, 0, null, false])

  const byCode = (await ask(undefined, GroupByShortCode, { shortCode: 'cook' })).groupByShortCode!
  expect(byCode).toMatchObject({
    settings: { shortCode: 'COOK', registrationTitle: 'Hello' },
    relevantSignupFields: [{ signupFields: [{ id: 'diet' }] }],
  })
})

test('an invitation by email takes effect when the invited person confirms the email address', async () => {
  const _id = await createTestGroup({ settings: { protectionLevel: 'secret' } })
  const input = { groupId: _id, emailAndNames: [{ email: 'Cleo@x.org' }, { email: 'anna@x.org' }, { email: 'nonsense' }] }
  await expect(ask('anna', BulkInviteUsersByEmail, { input })).rejects.toThrow('Only administrators')
  await ask('boss', BulkInviteUsersByEmail, { input: { ...input, host: 'evil.example' } })
  expect(memberships.get(pairId(_id, 'anna'))?.standing).toBe('invited')
  expect(messagesTo('cleo@x.org')[0]?.text).toContain(`http://localhost:4000/signup?groupId=${_id}&returnTo=/g/${_id}&email=cleo@x.org`)

  const byMail = async (accessByEmail: string) => (await ask(undefined, GroupById, { _id, accessByEmail })).groupById!.settings
  groups.update(_id, { settings: { ...groups.get(_id)!.settings, registrationTitle: 'Hello', shortCode: 'COOK' } })
  expect(await byMail('cleo@x.org')).toMatchObject({ registrationTitle: 'Hello', shortCode: null })
  expect(await byMail('dora@x.org')).toMatchObject({ registrationTitle: null, shortCode: null })

  const account = { email: 'cleo@x.org', password: 'cooking-4-two', profile: { firstName: 'Cleo' }, groupID: _id }
  const cleo = (await ask(undefined, CreateUser, { input: account })).createUser!._id
  expect(memberships.get(pairId(_id, cleo))?.standing).toBe('requested')
  const token = /verify-email\/(\S+)/.exec(messagesTo('cleo@x.org')[0]!.text)![1]!
  // If somebody signs up with another person's email, its owner must not confirm the account by accident.
  for (const reader of [undefined, 'anna']) await expect(ask(reader, VerifyEmail, { token })).rejects.toThrow('log in')
  expect(memberships.get(pairId(_id, cleo))?.standing).toBe('requested')
  await ask(cleo, VerifyEmail, { token })
  expect(memberships.get(pairId(_id, cleo))?.standing).toBe('member')
  expect((await ask('boss', GroupMembership, { _id })).groupById!.emailInvites).toEqual([])
})

test('the link in an emailed invitation admits one person, also after a change of the invite code, until it is cancelled', async () => {
  const _id = await createTestGroup({ settings: { protectionLevel: 'secret', shortCode: 'COOK' } })
  const addresses = ['cleo@x.org', 'dora@x.org', 'eve@x.org']
  await ask('boss', BulkInviteUsersByEmail, { input: { groupId: _id, emailAndNames: addresses.map((email) => ({ email })) } })
  await ask('boss', UpdateGroup, { input: { _id, settings: { shortCode: 'BAKE' } } })
  await ask('boss', CancelEmailInviteToGroup, { groupId: _id, userEmail: 'dora@x.org' })
  const linkTo = (email: string) => new URL(/http\S+/.exec(messagesTo(email)[0]!.text)![0]).searchParams
  const signUp = async (email: string, link: URLSearchParams) => {
    const input = { email, password: 'cooking-4-two', groupID: link.get('groupId'), invitationToken: link.get('invitation') }
    const user = (await ask(undefined, CreateUser, { input: { ...input, profile: { firstName: 'Kim' } } })).createUser!._id
    return [memberships.get(pairId(_id, user))?.standing, users.get(user)!.isVerified]
  }
  const [cleosLink, evesLink] = [linkTo('cleo@x.org'), linkTo('eve@x.org')]
  expect(await signUp('cleo@x.org', cleosLink)).toEqual(['member', true])
  expect(await signUp('dora@x.org', linkTo('dora@x.org'))).toEqual(['requested', false])
  expect(await signUp('eve@x.org', cleosLink)).toEqual(['requested', false])
  expect(await signUp('fay@x.org', evesLink)).toEqual(['member', false])
})

test('when a corrected file is imported again, only people who are new in it get an email', async () => {
  const groupId = await createTestGroup({})
  for (const text of ['anna@x.org\ncleo@x.org\ndora@x', 'anna@x.org\ncleo@x.org\ndora@x.org']) {
    const file = await storeFile('people.csv', 'text/csv', Buffer.from(text), 'boss')
    await ask('boss', BulkInviteUsersByEmail, { input: { groupId, csvFileUrl: urlOfFile(file) } })
  }
  expect(['anna@x.org', 'cleo@x.org', 'dora@x.org'].map((email) => messagesTo(email).length)).toEqual([1, 1, 1])
})

test('a logged-in person with another address can accept an emailed invitation, unless they were removed from the group', async () => {
  const _id = await createTestGroup({ settings: { protectionLevel: 'secret' } })
  await ask('boss', BulkInviteUsersByEmail, { input: { groupId: _id, emailAndNames: [{ email: 'work@x.org' }] } })
  const shortCode = new URL(/http\S+/.exec(messagesTo('work@x.org')[0]!.text)![0]).searchParams.get('invitation')!
  const accept = async (who: string, token = shortCode) => {
    await ask(who, AddGroupToUser, { shortCode: token })
    return memberships.get(pairId(_id, who))?.standing
  }
  await expect(accept('anna', shortCode.replace('work', 'home'))).rejects.toThrow('No group has this code')
  join(_id, 'ben')
  await ask('boss', AddUserToGroup, { groupId: _id, userId: 'ben', remove: true })
  expect(await accept('ben')).toBe('requested')
  expect(await accept('anna')).toBe('member')
  expect((await ask('boss', GroupMembership, { _id })).groupById!.emailInvites).toEqual([])
})

test('an invited person who signed up anonymously is only listed by their email address until they accept', async () => {
  const _id = await createTestGroup({ settings: { protectionLevel: 'secret' } })
  users.insert({
    _id: 'heron',
    type: 'normal',
    profile: { full_name: 'NightHeron' },
    email: 'yasmin@x.org',
    isVerified: true,
    created: 0,
    isAnonymous: true,
  })
  setStanding(groups.get(_id)!, 'anna', 'admin')
  const input = { groupId: _id, emailAndNames: [{ email: 'yasmin@x.org' }] }
  const readInvitation = async () => {
    const group = `{ memberInvites { user { _id } } emailInvites { userEmail } members { results { profile { full_name email } } } }`
    return JSON.stringify([
      await ask('anna', `{ groupById(_id: "${_id}") ${group} }`),
      await ask('anna', GetGroupCustomFieldCsv, { groupId: _id }),
    ])
  }
  await ask('anna', BulkInviteUsersByEmail, { input })
  expect(await readInvitation()).toMatch(/yasmin@x\.org/)
  expect(await readInvitation()).not.toMatch(/heron/i)

  expect((await ask('heron', `{ groupById(_id: "${_id}") { groupActionsAllowed } }`)).groupById).toEqual({
    groupActionsAllowed: ['acceptInviteGroup'],
  })
  await ask('heron', AddUserToGroup, { groupId: _id, userId: 'heron' })
  expect(await readInvitation()).toMatch(/NightHeron/)
  expect(await readInvitation()).not.toMatch(/yasmin/)
})

test('the member and news counts of a group match what the viewer can see', async () => {
  const _id = await createTestGroup({ settings: { protectionLevel: 'public' } })
  const child = { _id: 'mika', type: 'child', guardian: 'boss', profile: { full_name: 'Mika' }, created: 0 } as const
  users.insert(child)
  for (const user of ['anna', 'ben', 'mika']) join(_id, user)
  const channel = dashboardOf(groups.get(_id)!, 'DASHBOARD')!
  const closed = addCard(
    { type: 'chapter', title: 'Board', library_settings: { protectionLevel: 'private', accessRoleWhitelist: ['admin'] } },
    cards.get(channel.parent)!,
  )
  for (const author of ['ben', 'mika', 'boss']) addCard({ type: 'text', author, body: 'Soup' }, channel)
  addCard({ type: 'text', author: 'boss', body: 'Money' }, closed)
  const numbers = async (who: string) => {
    const { groupById } = await ask<Record<string, unknown>>(who, `{ groupById(_id: "${_id}") { totalMembers currentUserFreshCount } }`)
    return Object.values(groupById as object)
  }
  expect([await numbers('anna'), await numbers('boss')]).toEqual([
    [3, 2],
    [4, 2],
  ])
  users.update('ben', { accountStatus: 'inactive', closedBy: 'boss' })
  expect(await numbers('anna')).toEqual([2, 1])
})

test('an update of a group only changes the fields that it contains', async () => {
  const settings = { protectionLevel: 'public', shortCode: 'COOK', registrationTitle: 'Hello' }
  const _id = await createTestGroup({ summary: 'We cook', settings, eventOverviewDetails: { title: 'Cooks', description: 'Soup' } })
  const update = (input: object, by = 'boss') => ask(by, UpdateGroup, { input: { _id, ...input } })
  await update({ name: 'Bakers', settings: { registrationTitle: null, groupChatroom: false } })
  expect(groups.get(_id)).toMatchObject({
    profile: { full_name: 'Bakers', short_bio: 'We cook' },
    settings: { protectionLevel: 'public', shortCode: 'COOK', registrationTitle: null },
    eventOverviewDetails: { title: 'Bakers', description: 'Soup' },
  })
  const { _id: shelf } = cards.update(groups.get(_id)!.shelf!, { media: { thumb: '/bread.jpg', icon: '/flour.jpg' } })
  await update({ summary: 'We bake' })
  expect(cards.get(shelf)).toMatchObject({ title: 'Bakers', media: { thumb: '/bread.jpg', icon: '/flour.jpg' } })
  join(_id, 'ben')
  await expect(update({ name: 'Mine' }, 'ben')).rejects.toThrow('Only administrators')
})

test("a channel chosen as a group's dashboard replaces the default one for everybody who can view the channel", async () => {
  const _id = await createTestGroup({ settings: { protectionLevel: 'public' } })
  const secret = addCard({ type: 'chapter', title: 'Recipes' }, cards.get(groups.get(await createTestGroup({}))!.shelf))
  addCard({ type: 'text', body: 'Salt' }, secret)
  await ask('boss', UpdateGroup, { input: { _id, settings: { dashboards: [{ url: secret.url, type: 'chapter' }] } } })
  const dashboardFor = async (who: string) => {
    const { membersDashboardSource, membersDashboard, publicDashboardSource } = await dashboard(who, _id)
    return [membersDashboardSource?.title, membersDashboard?.results?.length, publicDashboardSource?.title]
  }
  join(_id, 'ben')
  expect(await dashboardFor('boss')).toEqual(['Recipes', 1, 'Public'])
  expect(await dashboardFor('ben')).toEqual(['Members', 0, 'Public'])
})

test('the sort order "recentFirst" starts with the group in which the user was last active', async () => {
  const groupIds = [await createTestGroup({ name: 'Cooks' }), await createTestGroup({ name: 'Rowers' })]
  for (const [since, group] of groupIds.entries())
    memberships.insert({ _id: pairId(group, 'ben'), group, user: 'ben', standing: 'member', since })
  const recent = async (cursor?: string | null) => (await ask('ben', MyGroups, { sortType: 'recentFirst', limit: 1, cursor })).myGroups!

  expect((await recent()).results).toMatchObject([{ _id: groupIds[1] }])
  await ask('ben', SwitchActiveGroup, { groupId: groupIds[0] })
  const first = await recent()
  expect(first.results).toMatchObject([{ _id: groupIds[0] }])
  expect(await recent(first.cursor)).toMatchObject({ results: [{ _id: groupIds[1] }], hasMore: false })
})

test("the news count of a group leaves out posts that don't appear in newsfeeds", async () => {
  const _id = await createTestGroup({})
  join(_id, 'anna')
  const membersDashboard = dashboardOf(groups.get(_id)!, 'DASHBOARD')!
  for (const type of ['text', 'image', 'survey', 'postbox']) addCard({ type, author: 'boss' }, membersDashboard)
  const withoutNews = { library_settings: { displayInNewsfeed: false } }
  const archive = addCard({ type: 'chapter', ...withoutNews }, cards.get(membersDashboard.parent))
  addCard({ type: 'text', author: 'boss' }, archive)
  addCard({ type: 'text', author: 'boss', ...withoutNews }, membersDashboard)
  const channel = addCard({ type: 'chapter' }, cards.get(membersDashboard.parent))
  addCard({ type: 'text', author: 'boss' }, channel)
  expect((await dashboard('anna', _id)).currentUserFreshCount).toBe(3)
  addCard({ type: 'survey', author: 'boss', library_settings: { displayInNewsfeed: true } }, channel)
  expect((await dashboard('anna', _id)).currentUserFreshCount).toBe(4)
  // Without a newsfeed, the group's page shows no posts from channels.
  await ask('boss', UpdateGroup, { input: { _id, settings: { enableGroupNewsfeed: false } } })
  expect((await dashboard('anna', _id)).currentUserFreshCount).toBe(2)
})

test("an admin can't add a speaker who has blocked them", async () => {
  const _id = await createTestGroup({ subtype: 'event' }, 'boss')
  const announce = (by: string, ...names: string[]) =>
    ask(by, UpdateGroup, {
      input: { _id, eventOverviewDetails: { speakerSettings: { aliases: names.map((url) => ({ url, type: 'alias_user' })) } } },
    })
  setStanding(groups.get(_id)!, 'ben', 'admin')
  await announce('boss', 'anna')
  await ask('anna', FlagUser, { _id: 'ben', block: true })
  // Speakers who are already listed can stay.
  await announce('ben', 'anna', 'boss')
  await announce('ben', 'boss')
  await expect(announce('ben', 'anna')).rejects.toThrow("can't contact")
})

test('the speakers of an event are listed with their sessions', async () => {
  const by = (title: string, ...names: string[]) => ({
    title,
    speakerSettings: { aliases: names.map((url) => ({ url, type: 'alias_user' })) },
  })
  const timeAndPlaceSettings = [by('Bread', 'anna'), by('Soup', 'anna', 'ben')]
  const eventId = await createTestGroup({ subtype: 'event', settings: { protectionLevel: 'public' }, timeAndPlaceSettings })
  const speakers = (await ask(undefined, GetEventSpeakers, { eventId })).getSpeakersForEvent!
  expect(speakers.map(({ user, sessions }) => [user!._id, sessions!.map(({ title }) => title)])).toEqual([
    ['anna', ['Bread', 'Soup']],
    ['ben', ['Soup']],
  ])
})

test('admins can export the answers to signup questions as CSV', async () => {
  const groupId = await createTestGroup({ settings: { customSignupFields: [question] } })
  join(groupId, 'ben')
  const answers = { manager: 'group' as const, parent: null, parentGroup: groupId, values: [{ id: 'diet', values: ['=Soup', 'Bread'] }] }
  users.update('ben', { profile: { full_name: 'Ben "B" Berg', customFields: [answers] } })
  join(groupId, 'anna')
  users.update('anna', { accountStatus: 'inactive', closedBy: 'boss' })
  const csv = (await ask('boss', GetGroupCustomFieldCsv, { groupId })).getGroupCustomFieldCsv!
  expect(csv.split('\r\n')).toEqual([
    '"Name","Email","What do you eat?"',
    '"boss","boss@x.org",""',
    `"Ben ""B"" Berg","ben@x.org","'=Soup; Bread"`,
  ])
  await expect(ask('ben', GetGroupCustomFieldCsv, { groupId })).rejects.toThrow('Only administrators')
})

test('admins see the contact details and workplace of members whom they have blocked, but not of those who have blocked them', async () => {
  const customSignupFields = ['location', 'organization'].map((id) => ({ id, type: `profile_${id}` }))
  const groupId = await createTestGroup({ settings: { customSignupFields } })
  join(groupId, 'ben')
  setStanding(groups.get(groupId)!, 'anna', 'admin')
  const values = customSignupFields.map(({ id }) => ({ id, values: ['From before'] }))
  const customFields = [{ manager: 'group' as const, parent: null, parentGroup: groupId, values }]
  const location = { formatted_address: 'Mill Lane 3' }
  const { _id: organization } = findOrAddOrganization(users.get('ben')!, 'Old Bakery')
  users.update('ben', { phone: '+12025550123', profile: { full_name: 'Ben', location, organization, customFields } })
  const readMembers = async () =>
    JSON.stringify([
      await ask('anna', `{ groupById(_id: "${groupId}") { members { results { profile { email phone } } } } }`),
      await ask('anna', GetGroupCustomFieldCsv, { groupId }),
    ])
  const details = ['ben@x.org', '+12025550123', 'Mill Lane 3', 'Old Bakery']
  const found = async () => Promise.all(details.map(async (detail) => (await readMembers()).includes(detail)))
  await ask('anna', FlagUser, { _id: 'ben', block: true })
  expect(await found()).toEqual([true, true, true, true])
  await ask('ben', FlagUser, { _id: 'anna', block: true })
  expect(await found()).toEqual([false, false, false, false])
})

test('deleting a group removes its cards and memberships, and keeps its subgroups', async () => {
  const top = await createTestGroup({ name: 'Top' })
  const middle = await createTestGroup({ name: 'Middle', parentId: top })
  const low = await createTestGroup({ name: 'Low', parentId: middle })
  expect((await dashboard('boss', low)).path).toBe(`,root,${top},${middle},`)
  join(middle, 'ben')
  users.update('ben', { activeGroup: middle })
  const { shelf } = groups.get(middle)!
  addCard({ type: 'group', title: 'Middle', aliases: [{ url: middle, type: 'group' }] }, cards.get(groups.get(top)!.shelf))
  await expect(ask('ben', DeleteGroup, { _id: middle })).rejects.toThrow('Only administrators')
  await ask('boss', DeleteGroup, { _id: middle })
  expect(notifications.list({ user: 'ben' }).at(-1)?.messageDetails).toEqual({
    body: '**boss** has deleted **Middle**.',
    cta: { link: '/home' },
  })
  expect([
    groups.get(low)?.parentGroup,
    users.get('ben')?.activeGroup,
    cards.count({ shelf }),
    cards.count({ type: 'group' }),
    memberships.count({ group: middle }),
  ]).toEqual([top, null, 0, 0, 0])
})

test('a new dashboard and the deletion of a large group reach all of its members', async () => {
  const _id = await createTestGroup({})
  const people = Array.from({ length: 50 }, (_, number) => `person-${number}`)
  for (const user of people) {
    users.insert({ _id: user, type: 'normal', profile: {}, created: 0, activeGroup: _id })
    join(_id, user)
  }
  const { url } = dashboardOf(groups.get(_id)!, null)!
  await ask('boss', SetGroupDashboard, { groupId: _id, url, role: 'member' })
  await expect.poll(() => memberships.list({ group: _id }).filter(({ hasUnreadDashboard }) => hasUnreadDashboard)).toHaveLength(51)
  await ask('boss', DeleteGroup, { _id })
  await expect.poll(() => notifications.list({}).filter(({ notificationType }) => notificationType === 'DELETE')).toHaveLength(50)
  expect([memberships.count({ group: _id }), users.getAll(people).filter(({ activeGroup }) => activeGroup).length]).toEqual([0, 0])
})
