import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import type { ConnectionAction, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { AddOrganization, DeleteOrganization } from 'qv-core/graphql/organization/generated/mutations'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import {
  FlagUser,
  FollowUser,
  UnblockUser,
  UpdateConnection,
  UpdateCustomUserRoleForUrl,
  UpdateUser,
  UpdateUserRoleForUrl,
  UpdateUserSideMenu,
} from 'qv-core/graphql/user/generated/mutations'
import {
  BlockedUsers,
  CurrentUserSimple,
  GetContentForStreams,
  ListMembers,
  MyCommunity,
  SearchNetwork,
  UserFeed,
  UserPageSimple,
} from 'qv-core/graphql/user/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { createAccount } from '../account/accounts'
import { addCard } from '../card/tree'
import { setLevel } from '../notification/levels'
import { notifications } from '../notification/notificationRecords'
import { canEditCard, cardAccess } from '../permissions'
import { openDatabase } from '../store/database'
import { cards, groups, memberships, pairId, type Standing, type UserRecord, users } from '../store/records'
import { ask } from '../testing/api'
import { skipIdentityCheck } from '../testing/person'
import { personalFeedOf } from './personalFeed'

const names = ['Anna Berg', 'Ben Ölmez', 'Cleo Dahl', 'Dora Élan']
let [anna, ben, cleo, dora]: string[] = []

beforeEach(() => {
  openDatabase(':memory:')
  const createPerson = (full_name: string): UserRecord => {
    const profile = { full_name, birthday: '01/02/1990', full_bio: 'Long', protectionLevel: 'private' } as const
    return createAccount({ type: 'normal', email: `${full_name[0]}@x.org`.toLowerCase(), phone: '+123456789', profile })
  }
  ;[anna, ben, cleo, dora] = names.map((name) => createPerson(name)._id)
})

function join(user: string, standing: Standing) {
  if (!groups.get('club'))
    groups.insert({
      _id: 'club',
      username: 'club',
      profile: { full_name: 'Club' },
      settings: { protectionLevel: 'private' },
      shelf: null,
      created: 0,
      active: 0,
    })
  memberships.insert({ _id: pairId('club', user), group: 'club', user, standing, since: 0 })
}

const pageOf = async (who: string | undefined, _id: string) => (await ask(who, UserPageSimple, { _id })).userPage!.user

const connect = async (who: string, userId: string, action: ConnectionAction) =>
  (await ask(who, UpdateConnection, { userId, action })).updateConnection!.socialActionsAllowed

test('connections can be requested, cancelled, rejected, accepted and ended', async () => {
  // Each step: the actor, the other person, the action, and what each of them can do next. Both can always follow and message each other.
  const steps: [string, string, ConnectionAction, SocialAction[], SocialAction[]][] = [
    [anna!, ben!, 'requestConnection', ['cancelRequestConnection'], ['acceptConnection', 'rejectConnection']],
    [anna!, ben!, 'cancelRequestConnection', ['requestConnection'], ['requestConnection']],
    [anna!, ben!, 'requestConnection', ['cancelRequestConnection'], ['acceptConnection', 'rejectConnection']],
    [ben!, anna!, 'rejectConnection', ['requestConnection'], ['requestConnection']],
    [ben!, anna!, 'requestConnection', ['cancelRequestConnection'], ['acceptConnection', 'rejectConnection']],
    [anna!, ben!, 'acceptConnection', ['disconnect'], ['disconnect']],
    [ben!, anna!, 'disconnect', ['requestConnection'], ['requestConnection']],
  ]
  for (const [actor, other, action, own, theirs] of steps) {
    expect(await connect(actor, other, action)).toEqual([...own, 'follow', 'message'])
    expect((await pageOf(other, actor))?.socialActionsAllowed).toEqual([...theirs, 'follow', 'message'])
  }
  await expect(connect(anna!, ben!, 'acceptConnection')).rejects.toThrow('possible any more')
  await expect(connect(anna!, anna!, 'requestConnection')).rejects.toThrow()
})

test('what a private profile shows depends on the viewer', async () => {
  join(anna!, 'admin')
  join(ben!, 'member')
  join(cleo!, 'member')
  const read = async (who: string | undefined) => {
    const profile = (await pageOf(who, cleo!))!.profile!
    return [profile.full_name, profile.full_bio, profile.email, profile.phone]
  }
  expect(await read(undefined)).toEqual(['Cleo Dahl', null, null, null])
  expect(await read(dora)).toEqual(['Cleo Dahl', null, null, null])
  expect(await read(ben)).toEqual(['Cleo Dahl', 'Long', null, null])
  expect(await read(anna)).toEqual(['Cleo Dahl', 'Long', 'c@x.org', '+123456789'])
  expect(await read(cleo)).toEqual(['Cleo Dahl', 'Long', 'c@x.org', '+123456789'])
})

test("two people can't find or contact each other after one has blocked the other", async () => {
  await connect(anna!, ben!, 'requestConnection')
  await ask(anna, FollowUser, { _id: ben! })
  users.insert({ _id: 'boss', type: 'normal', isUserSuperAdmin: true, profile: {}, created: 0 })
  expect((await ask(anna, FlagUser, { _id: ben!, reason: 'Spam', block: true })).flagUser!.socialActionsAllowed).toEqual([])
  expect(notifications.list({ user: 'boss' }).map(({ messageDetails }) => messageDetails.body)).toEqual([
    '**Anna Berg** reports **Ben Ölmez**: Spam',
  ])
  expect(await pageOf(ben, anna!)).toBeNull()
  expect((await ask(ben, SearchNetwork, { searchQuery: 'berg' })).listUsers).toEqual([])
  expect((await ask(anna, MyCommunity, { type: 'following' })).myCommunity!.results).toEqual([])
  await expect(connect(ben!, anna!, 'requestConnection')).rejects.toThrow()
  await ask(anna, FlagUser, { _id: ben!, reason: 'Spam again', block: false })
  expect((await ask(anna, BlockedUsers)).blockedUsers).toMatchObject([{ profile: { full_name: 'Ben Ölmez' } }])
  expect((await ask(ben, BlockedUsers)).blockedUsers).toEqual([])
  await ask(ben, UnblockUser, { _id: anna! })
  expect(await pageOf(ben, anna!)).toBeNull()
  await ask(anna, UnblockUser, { _id: ben! })
  expect(await pageOf(ben, anna!)).not.toBeNull()
})

test("after a block, an admin of the other person's feed can't read or change it any more", async () => {
  const feed = personalFeedOf(users.get(anna!)!)!
  const posts = [anna, cleo].map((author) => addCard({ type: 'text', author }, feed))
  await ask(anna, UpdateUserRoleForUrl, { url: feed.url, userId: ben!, role: 'admin' })
  const access = () => [feed, ...posts].map((card) => [cardAccess(users.get(ben), card), canEditCard(users.get(ben), card)])
  expect(access()).toEqual(Array(3).fill(['full', true]))
  await ask(anna, FlagUser, { _id: ben!, block: true })
  expect(access()).toEqual(Array(3).fill(['none', false]))
})

test('a super admin can open the profile of a person who has blocked them, and gets their reports even with notifications turned off', async () => {
  users.insert({ _id: 'boss', type: 'normal', isUserSuperAdmin: true, profile: {}, created: 0 })
  await ask(ben, FlagUser, { _id: 'boss', reason: 'Spam', block: true })
  expect(await pageOf('boss', ben!)).toMatchObject({ accountStatus: 'active', profile: { full_name: 'Ben Ölmez' } })
  expect(await pageOf(ben, 'boss')).toBeNull()
  setLevel('boss', { category: 'adminAnnouncement', channel: 'PUBSUB', level: 'OFF', set: true })
  await ask(ben, FlagUser, { _id: anna!, reason: 'Threats' })
  expect(notifications.list({ user: 'boss' })).toMatchObject([{ messageDetails: { body: '**Ben Ölmez** reports **Anna Berg**: Threats' } }])
})

test.each([
  ['', ['Anna Berg', 'Ben Ölmez', 'Cleo Dahl', 'Dora Élan']],
  [' ', ['Anna Berg', 'Ben Ölmez', 'Cleo Dahl', 'Dora Élan']],
  ['ÖLM', ['Ben Ölmez']],
  ['elan', ['Dora Élan']],
  ['berg ann', ['Anna Berg']],
  ['%', []],
])('a search for people with %j finds %j', async (searchQuery, expected) => {
  createAccount({ type: 'child', profile: { full_name: 'Elanor' } })
  createAccount({ type: 'normal', accountStatus: 'inactive', profile: { full_name: 'Delano' } })
  const found = (await ask(undefined, SearchNetwork, { searchQuery })).listUsers!
  expect(found.map(({ profile }) => profile!.full_name)).toEqual(expected)
})

test('only the user, their guardian and super admins can change a profile, and missing fields stay as they are', async () => {
  const update = (who: string, _id: string, changes: object) => ask(who, UpdateUser, { _id, ...changes })
  await update(anna!, anna!, { nickname: 'Ann', full_name: ' ', location: { city: 'Bonn', location: { latitude: 50.7, longitude: 7.1 } } })
  expect(users.get(anna)?.profile).toMatchObject({
    full_name: 'Anna Berg',
    full_bio: 'Long',
    nickname: 'Ann',
    location: { city: 'Bonn', location: { type: 'Point', coordinates: [7.1, 50.7] } },
  })
  skipIdentityCheck(anna!)
  await update(anna!, anna!, { email: 'New@x.org' })
  expect(users.get(anna)).toMatchObject({ email: 'new@x.org', isVerified: false })
  users.update(ben!, { isVerified: true })
  await expect(update(anna!, anna!, { email: 'B@x.org' })).rejects.toThrow('Email already exists')
  await expect(update(anna!, anna!, { website: 'javascript:alert(1)' })).rejects.toThrow("can't be used")
  await expect(update(anna!, anna!, { website: 'mia example' })).rejects.toThrow('address of a website')
  await expect(update(anna!, ben!, { nickname: 'Fool' })).rejects.toThrow("can't change")
})

test("a user's new answers to profile questions replace their earlier ones", async () => {
  join(anna!, 'member')
  users.update(anna!, { activeGroup: 'club' })
  const answer = (parentUrl: string, values: string[]) =>
    ask(anna, UpdateUser, { _id: anna!, customFields: [{ parentUrl, values: [{ id: 'sport', values }] }] })
  await answer('club', ['Chess'])
  await answer('', ['Climbing', '>>->INSERT ID HERE<-<<'])
  expect(users.get(anna)?.profile.customFields).toMatchObject([
    { manager: 'group', parentGroup: 'club', values: [{ values: ['Climbing', anna] }] },
  ])
})

test('people can remove their organization and location, whose previous values the form leaves out', async () => {
  const organization = (await ask(anna, AddOrganization, { input: { name: 'Mill Lane Bakery' } })).addOrganization!._id
  const save = (changes: object) => ask(anna, UpdateUser, { _id: anna!, ...changes, before: { _id: anna! } })
  await save({ organization, location: { city: 'Bonn' } })
  await save({ organization: null, location: null })
  expect(users.get(anna)?.profile).toMatchObject({ organization: null, location: null })
})

test("others don't learn who added an organization", async () => {
  const add = async (who?: string) => (await ask(who, AddOrganization, { input: { name: 'Harbour Refuge' } })).addOrganization!.createdBy
  expect(await add(anna)).toMatchObject({ _id: anna })
  expect(await add(ben)).toBeNull()
})

test("an organization can't be deleted while it is in the profiles of others", async () => {
  const { _id } = (await ask(anna, AddOrganization, { input: { name: 'Mill Lane Bakery' } })).addOrganization!
  const name = (who: string, organization: string | null) => ask(who, UpdateUser, { _id: who, organization })
  for (const who of [anna!, ben!]) await name(who, _id)
  await expect(ask(anna, DeleteOrganization, { _id })).rejects.toThrow('Others now have this organization')
  await name(ben!, null)
  await ask(anna, DeleteOrganization, { _id })
})

test.each([
  ['the groups of a guest', 'user(_id: $guest) { groups { results { _id } } }'],
  ['the role of a guest', 'user(_id: $guest) { roleForGroup(groupId: $event) roles { roleOf(url: $event) { role } } }'],
  ['the list of members', 'listMembers(url: $event) { _id }'],
  ['the page of the event', 'groupById(_id: $event) { members { results { _id } } }'],
  ['a search', 'runSearchJob(input: { text: "Anna", filters: [USER], scopes: [{ groupId: $event }] }) { results { results { type } } }'],
])("through %s, logged-in users can find out who comes to an event, but visitors can't", async (_where, question) => {
  join(anna!, 'member')
  groups.update('club', { subtype: 'event', settings: { protectionLevel: 'public' } })
  users.update(anna!, { profile: { ...users.get(anna!)!.profile, protectionLevel: 'public' } })
  const readResult = async (who?: string) =>
    JSON.stringify(await ask(who, `{ ${question.replace('$guest', `"${anna}"`).replaceAll('$event', '"club"')} }`))
  const isNamed = /"(club|member|view|USER)"|"_id":/
  expect([await readResult(), await readResult(ben)].map((answer) => isNamed.test(answer))).toEqual([false, true])
})

test('membership in a closed group is only visible to its members', async () => {
  join(anna!, 'member')
  join(ben!, 'admin')
  const query =
    'query ($_id: ID!) { user(_id: $_id) { roleForGroup(groupId: "club") roles { roleOf(url: "club") { role } } groups(recommendationsOn: false) { results { _id } } } }'
  const readUser = async (who: string | undefined) => (await ask<{ user: object }>(who, query, { _id: ben })).user
  const all = { roleForGroup: 'owner', roles: { roleOf: { role: 'admin' } }, groups: { results: [{ _id: 'club' }] } }
  expect(await Promise.all([anna, ben].map(readUser))).toEqual([all, all])
  const nothing = { roleForGroup: 'none', roles: { roleOf: null }, groups: { results: [] } }
  expect(await Promise.all([cleo, undefined].map(readUser))).toEqual([nothing, nothing])
})

test('posts in a personal feed are as public as the profile of its owner', async () => {
  const { url } = addCard({ type: 'text', title: 'At home', author: ben! }, personalFeedOf(users.get(ben)!)!)
  join(anna!, 'member')
  join(ben!, 'member')
  const read = async (who: string | undefined) => {
    const { cardByUrl } = await ask(who, SingleCardByURL, { url })
    return [cardByUrl!.title, (await ask(who, UserFeed, { _id: ben! })).userFeed?.results?.length]
  }
  expect(await Promise.all([ben, anna, cleo, undefined].map(read))).toEqual([
    ['At home', 1],
    ['At home', 1],
    [null, undefined],
    [null, undefined],
  ])
  users.update(ben!, { profile: { full_name: 'Ben' } })
  expect(await read(undefined)).toEqual(['At home', 1])
})

test('editors of a card can give and remove roles', async () => {
  const card = addCard({
    type: 'chapter',
    title: 'Plans',
    author: anna!,
    library_settings: { customRoles: [{ name: 'Cook', url: 'cook' }] },
  })
  const give = (who: string, role: 'admin' | 'none') => ask(who, UpdateUserRoleForUrl, { url: card.url, userId: ben!, role })
  const members = async (who: string, variables: object = {}) =>
    (await ask(who, ListMembers, { url: card.url, ...variables })).listMembers!.map(({ _id, roles }) => [_id, roles!.roleOf?.role ?? null])
  await expect(give(ben!, 'admin')).rejects.toThrow("can't change")
  await give(anna!, 'admin')
  await ask(ben, UpdateCustomUserRoleForUrl, { url: card.url, userId: cleo!, role: 'cook' })
  await expect(ask(ben, UpdateCustomUserRoleForUrl, { url: card.url, userId: cleo!, role: 'king' })).rejects.toThrow('no longer exists')
  expect(await members(anna!)).toEqual([
    [ben, 'admin'],
    [cleo, 'view'],
  ])
  expect(await members(anna!, { roles: ['admin'] })).toEqual([[ben, 'admin']])
  expect(await members(anna!, { searchQuery: 'dora', roles: ['admin'] })).toEqual([[dora, null]])
  expect(await members(dora!)).toEqual([])
  await give(anna!, 'none')
  expect(await members(anna!)).toEqual([[cleo, 'view']])
})

test('members of a group can be filtered by role', async () => {
  join(anna!, 'admin')
  join(ben!, 'member')
  join(cleo!, 'requested')
  const members = async (variables: object) =>
    (await ask(ben, ListMembers, { url: 'club', ...variables })).listMembers!.map(({ _id }) => _id)
  expect(await members({})).toEqual([anna, ben])
  expect(await members({ roles: ['owner'] })).toEqual([anna])
  expect(await members({ roles: ['member'], searchQuery: 'ben' })).toEqual([ben])
  // `roleOf` calls members "view", so this role has to find them too.
  expect(await members({ roles: ['view'] })).toEqual([ben])
  expect(await members({ customRoles: ['cook'] })).toEqual([])
})

test('a personal feed shows anonymous posts to their author only', async () => {
  users.update(anna!, { profile: { full_name: 'Anna' } })
  const post = (body: string, isAnonymous: boolean) =>
    addCard({ type: 'text', body, author: anna!, isAnonymous }, personalFeedOf(users.get(anna)!)!)
  post('Mine', false)
  post('Secret', true)
  const feed = async (who: string) => (await ask(who, UserFeed, { _id: anna! })).userFeed?.results?.map(({ body }) => body)
  expect(await feed(ben!)).toEqual(['Mine'])
  expect(await feed(anna!)).toEqual(['Secret', 'Mine'])
})

test('a group that posts under its own name has a profile page, unless it is secret', async () => {
  join(anna, 'admin')
  users.update(anna, { profile: { full_name: 'Anna' } })
  addCard({ type: 'text', url: 'news', title: 'News', author: 'club' }, personalFeedOf(users.get(anna)!)!)
  const page = await pageOf(ben, 'club')
  expect([page?.type, page?.socialActionsAllowed]).toEqual(['group', []])
  expect((await ask(ben, UserFeed, { _id: 'club' })).userFeed?.results).toHaveLength(1)
  groups.update('club', { settings: { protectionLevel: 'secret' } })
  expect(await pageOf(ben, 'club')).toBeNull()
})

test('nobody finds a person by a name that they have changed', async () => {
  const { _id } = createAccount({ type: 'normal', username: 'eve-stone', profile: { full_name: 'Eve Stone' } })
  const feed = () => personalFeedOf(users.get(_id)!)!
  await ask(_id, UpdateUser, { _id, full_name: 'Kim' })
  expect(feed().title).toBe('Kim')
  const { runSearchJob } = await ask(anna, RunSearchJob, { input: { text: 'Eve Stone' } })
  expect(runSearchJob!.results!.results).toEqual([])
  cards.update(feed()._id, { title: 'Kitchen diary' })
  await ask(_id, UpdateUser, { _id, full_name: 'Lou' })
  expect(feed().title).toBe('Kitchen diary')
})

test('the current user has a side menu and a personal feed', async () => {
  expect((await ask(undefined, CurrentUserSimple)).currentUser).toBeNull()
  const card = addCard({ type: 'chapter', title: 'Plans' })
  const aliases = [
    { type: 'alias_user', url: ben!, title: 'Ben' },
    { type: 'chapter', url: card.url, title: 'Plans' },
  ]
  await ask(anna, UpdateUserSideMenu, { input: { quickLinks: [{ tags: ['links'], aliases }] } })
  const user = (await ask(anna, CurrentUserSimple)).currentUser!
  expect(user.sideMenu!.quickLinks).toMatchObject([{ tags: ['links'], aliases: [{ user: { _id: ben } }, { item: { _id: card._id } }] }])
  expect(user.personalUserfeed).toMatchObject({ url: `feed-${anna}` })
  expect(cards.count({ author: anna })).toBe(1)
})

test('people and cards in notification settings are returned with their names', async () => {
  const card = addCard({ type: 'chapter', title: 'Plans' })
  const input = [
    { _id: ben!, collection: 'USER' as const },
    { _id: card._id, collection: 'CONTENT_CARD' as const },
  ]
  expect((await ask(anna, GetContentForStreams, { input })).getContentForStreams!.map(({ display }) => display)).toEqual([
    'Ben Ölmez',
    'Plans',
  ])
})
