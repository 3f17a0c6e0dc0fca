import { RSVPToEvent, UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import type { GroupSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { AddMessage, AddUserToMessageThread, CreateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import { GetMessagesForThread, GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import {
  AddGroupToUser,
  AddUserToGroup,
  BulkInviteUsersByEmail,
  ClaimTicket,
  CreateUser,
  DeactivateAccount,
  ExpressInterestInGroup,
  FlagUser,
  LoginToChildAccount,
  ReactivateAccount,
  UpdateConnection,
  UpdateGroup,
  UpdateUser,
  UpdateUserRoleForUrl,
} from 'qv-core/graphql/user/generated/mutations'
import { GroupMembership } from 'qv-core/graphql/user/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { readToken } from '../account/session'
import { addCard } from '../card/tree'
import { tickets } from '../commerce/order'
import { comments } from '../conversation/commentRecords'
import { groupChat } from '../conversation/groupChats'
import { rsvps } from '../event/eventLists'
import { speakersOf } from '../event/speakers'
import { notifications } from '../notification/notificationRecords'
import { canEditCard, canViewCard } from '../permissions'
import { openDatabase } from '../store/database'
import {
  applications,
  type CardRecord,
  cards,
  feedUrl,
  type GroupRecord,
  groups as groupRecords,
  memberships,
  pairId,
  users,
} from '../store/records'
import { ask } from '../testing/api'
import { person } from '../testing/person'
import { createGroup, removeGroup } from './changes'
import { acceptEmailInvites } from './emailInvitations'
import { setStanding } from './standing'

// Hana removes Carl, another admin, from a class. Anna is a second account of Carl's. Bob is an ordinary member and Carl's friend.

const LEVELS = {
  private: { protectionLevel: 'private', approvalRequired: true },
  public: { protectionLevel: 'public' },
} as const satisfies Record<string, GroupSettingsInput>
type Level = keyof typeof LEVELS

let [hana, carl, anna, bob] = ['', '', '', '']
let groups: Record<'school' | 'team' | 'trip', GroupRecord>
let channel: CardRecord

beforeEach(() => {
  openDatabase(':memory:')
  ;[hana, carl, anna, bob] = ['Hana', 'Carl', 'Anna', 'Bob'].map((name) => person(name)._id) as [string, string, string, string]
})

/**
 * Creates a class with a subgroup (the team) and an event (the trip). Carl, an admin of the class, is a guest of the trip. Without being a
 * member of the team, Carl can read its invite code.
 */
function openClass(level: Level) {
  const add = (name: string, parent?: GroupRecord, subtype?: 'event') =>
    createGroup(users.get(hana)!, { name, subtype, settings: { shortCode: name, groupChatroom: true, ...LEVELS[level] } }, parent)
  const school = add('CLASS')
  groups = { school, team: add('TEAM', school), trip: add('TRIP', school, 'event') }
  channel = addCard({ type: 'chapter', title: 'Songs' }, cards.get(school.shelf))
  setStanding(school, carl, 'admin')
  for (const [group, member] of [
    [school, bob],
    [groups.trip, bob],
    [groups.trip, carl],
  ] as const)
    setStanding(group, member, 'member')
}

const join = (by: string, userId = by, group = groups.school) => ask(by, AddUserToGroup, { groupId: group._id, userId })
const remove = (userId: string, group = groups.school) => ask(hana, AddUserToGroup, { groupId: group._id, userId, remove: true })
const giveRole = (by: string, userId: string) => ask(by, UpdateUserRoleForUrl, { url: channel.url, userId, role: 'admin' })
const standingOf = (user: string, group = groups.school) => memberships.get(pairId(group._id, user))?.standing

const addTicket = (owner: string) =>
  tickets.insert({ order: '', product: '', group: groups.trip._id, owner, purchaser: owner, transferToken: 'token' })
const claimTicket = (who: string, owner: string) =>
  ask(who, ClaimTicket, { productInstanceId: tickets.first({ owner })!._id, token: 'token' })

interface Attempt {
  /** Runs before the removal. */
  before?(): unknown
  run(who: string): unknown
  /** The protection level at which any stranger can take part this way. A removed member's second account counts as a stranger. */
  admitsStrangers?: Level | 'everywhere'
}

const ATTEMPTS: Record<string, Attempt> = {
  'the join button': { run: (who) => join(who), admitsStrangers: 'public' },
  'the join button of an event of the group': { run: (who) => join(who, who, groups.trip), admitsStrangers: 'public' },
  'interest in an event of the group': {
    run: (who) => ask(who, ExpressInterestInGroup, { groupId: groups.trip._id, userId: who }),
    admitsStrangers: 'everywhere',
  },
  'a pending request when the settings are saved': {
    async run(who) {
      await join(who)
      await ask(hana, UpdateGroup, { input: { _id: groups.school._id, summary: 'We learn' } })
    },
    admitsStrangers: 'public',
  },
  'the invite code': { run: (who) => ask(who, AddGroupToUser, { shortCode: 'CLASS' }), admitsStrangers: 'public' },
  'the invite code of a subgroup': { run: (who) => ask(who, AddGroupToUser, { shortCode: 'TEAM' }), admitsStrangers: 'public' },
  'the link to the chat': {
    run: (who) => ask(who, AddUserToMessageThread, { messageThreadId: groupChat(groups.school, 'OFFICIAL_GROUP_CHAT')!._id }),
    admitsStrangers: 'public',
  },
  'an invitation by an ordinary member': { run: (who) => join(bob, who) },
  'their own ticket': { before: () => addTicket(carl), run: (who) => claimTicket(who, carl) },
  "a friend's ticket": { before: () => addTicket(bob), run: (who) => claimTicket(who, bob), admitsStrangers: 'everywhere' },
  'a card role that they gave': { before: () => giveRole(carl, anna), run: () => undefined },
  'a card role given by an editor of the channel': {
    before: () => giveRole(hana, bob),
    run: (who) => giveRole(bob, who),
    admitsStrangers: 'everywhere',
  },
  'an invitation that they sent': { before: () => join(carl, anna), run: (who) => join(who), admitsStrangers: 'public' },
  'an emailed invitation that they sent': {
    before: () => ask(carl, BulkInviteUsersByEmail, { input: { groupId: groups.school._id, emailAndNames: [{ email: 'anna@x.org' }] } }),
    run(who) {
      acceptEmailInvites(users.update(who, { email: 'anna@x.org' }))
      return join(who)
    },
    admitsStrangers: 'public',
  },
  'a comment': { run: (who) => ask(who, AddComment, { streamId: channel._id, body: 'Hello' }), admitsStrangers: 'public' },
  'an RSVP to an event in a channel': {
    run: (who) => ask(who, RSVPToEvent, { cardUrl: addCard({ type: 'event', title: 'Party' }, channel).url, status: 'GOING' }),
    admitsStrangers: 'public',
  },
}

/** Whether the person takes part in the class, or in anything below it. */
function isBack(who: string, level: Level) {
  const user = users.get(who)
  return (
    Object.values(groups).some((group) => !['requested', undefined].includes(standingOf(who, group))) ||
    (level === 'private' && canViewCard(user, channel)) ||
    canEditCard(user, channel) ||
    comments.first({ creator: who }) !== undefined ||
    rsvps.first({ user: who }) !== undefined
  )
}

const CASES = (['private', 'public'] as const).flatMap((level) =>
  Object.entries(ATTEMPTS).flatMap(([way, { admitsStrangers }]) =>
    ([false, true] as const).map((isSecondAccount) => {
      const isAdmitted = isSecondAccount && (admitsStrangers === level || admitsStrangers === 'everywhere')
      const account = isSecondAccount ? 'the second account of a removed member' : 'a removed member'
      return [
        `${account} ${isAdmitted ? 'can' : "can't"} take part in a ${level} group through ${way}`,
        { way, level, isSecondAccount, isAdmitted },
      ] as const
    }),
  ),
)

test.each(CASES)('%s', async (_, { way, level, isSecondAccount, isAdmitted }) => {
  openClass(level)
  const { before, run } = ATTEMPTS[way]!
  await before?.()
  await remove(carl)
  const who = isSecondAccount ? anna : carl
  try {
    await run(who)
  } catch {
    // Some attempts fail with an error, others without. Only the result below matters.
  }
  expect(isBack(who, level)).toBe(isAdmitted)
})

test('after a member was removed from a private group, signing up with its invite code only creates a request', async () => {
  openClass('private')
  const signUp = async (username: string) => {
    const input = { username, email: `${username}@x.org`, password: 'Kingfisher-9', membership: { shortCode: 'CLASS' } }
    await ask(undefined, CreateUser, { input })
    return standingOf(users.first({ username })!._id)
  }
  expect(await signUp('early')).toBe('member')
  await remove(carl)
  expect(await signUp('late')).toBe('requested')
})

test('while a member is suspended, the invite codes of their groups only create requests', async () => {
  openClass('private')
  users.update(hana, { isUserSuperAdmin: true })
  // Carl was removed earlier, and doesn't know the new code.
  await remove(carl)
  await ask(hana, UpdateGroup, { input: { _id: groups.school._id, settings: { shortCode: 'NEW' } } })
  const enterCode = async (who: string) => {
    await ask(who, AddGroupToUser, { shortCode: 'NEW' })
    return standingOf(who)
  }
  await ask(hana, DeactivateAccount, { userId: bob })
  expect(await enterCode(anna)).toBe('requested')
  // The month that Bob had paid for ends before he is back.
  setStanding(groups.school, bob, undefined)
  await ask(hana, ReactivateAccount, { userId: bob })
  expect([await enterCode(anna), await enterCode(bob)]).toEqual(['member', 'member'])
})

test('a suspended member still knows an invite code that was replaced and is used again', async () => {
  openClass('private')
  users.update(hana, { isUserSuperAdmin: true })
  await ask(hana, DeactivateAccount, { userId: bob })
  for (const shortCode of ['NEW', 'CLASS']) await ask(hana, UpdateGroup, { input: { _id: groups.school._id, settings: { shortCode } } })
  await ask(anna, AddGroupToUser, { shortCode: 'CLASS' })
  expect(standingOf(anna)).toBe('requested')
})

test('after a former admin was removed from a group, the invite codes of its subgroups only create requests', async () => {
  openClass('private')
  const enterCode = async (who: string) => {
    await ask(who, AddGroupToUser, { shortCode: 'TEAM' })
    return standingOf(who, groups.team)
  }
  await ask(carl, AddUserToGroup, { groupId: groups.school._id, userId: carl, admin: false })
  expect(await enterCode(bob)).toBe('member')
  // Carl's membership ends and begins anew before the removal.
  await ask(carl, AddUserToGroup, { groupId: groups.school._id, userId: carl, remove: true })
  setStanding(groups.school, carl, 'member')
  await remove(carl)
  expect(await enterCode(anna)).toBe('requested')
})

test('a removed member can return after an admin has invited them, unless the invitation is withdrawn', async () => {
  openClass('public')
  await remove(carl)
  await join(hana, carl)
  await remove(carl)
  await join(carl)
  expect(standingOf(carl)).toBe('requested')
  await join(hana, carl)
  await join(carl, carl, groups.trip)
  expect([standingOf(carl), standingOf(carl, groups.trip)]).toEqual(['member', 'member'])
})

test("people removed from a group aren't invited again with a list of email addresses, but can be invited one by one", async () => {
  openClass('private')
  users.update(hana, { isVerified: true })
  users.update(carl, { isVerified: true, email: 'carl@x.org' })
  await remove(carl)
  const invite = async (...emails: string[]) => {
    const emailAndNames = emails.map((email) => ({ email }))
    return (await ask(hana, BulkInviteUsersByEmail, { input: { groupId: groups.school._id, emailAndNames } })).bulkInviteUsersByEmail
  }
  expect(await invite('carl@x.org', 'dora@x.org')).toMatchObject({ invited: 1, removed: ['carl@x.org'] })
  expect(standingOf(carl)).toBeUndefined()
  users.update(carl, { email: 'new@x.org' })
  expect(await invite('carl@x.org', 'new@x.org')).toMatchObject({ invited: 0, removed: ['carl@x.org', 'new@x.org'] })
  users.update(carl, { email: 'carl@x.org' })
  expect(await invite('carl@x.org')).toMatchObject({ invited: 1, removed: [] })
  expect(standingOf(carl)).toBe('invited')

  // Bob's new address isn't confirmed. It may belong to somebody else, so it gets an invitation although Bob was removed.
  await remove(bob)
  users.update(bob, { email: 'mother@x.org', isVerified: false })
  expect(await invite('mother@x.org', 'eve@x.org')).toMatchObject({ invited: 2, removed: [] })
  acceptEmailInvites(users.update(bob, { isVerified: true }))
  expect(standingOf(bob)).toBeUndefined()
})

test('a person removed from a group can only be let into its events by an admin of that group', async () => {
  openClass('private')
  setStanding(groups.trip, bob, 'admin')
  await remove(carl)
  await expect(join(bob, carl, groups.trip)).rejects.toThrow('Only its administrators can let them in again')
  await join(carl, carl, groups.trip)
  await expect(join(bob, carl, groups.trip)).rejects.toThrow('Only its administrators can let them in again')
  await join(hana, carl, groups.trip)
  expect(standingOf(carl, groups.trip)).toBe('member')
})

test('when a removed person asks to join again, the admins are told about the removal', async () => {
  openClass('private')
  await remove(carl)
  for (const user of [carl, anna]) await join(user)
  const requests = (await ask(hana, GroupMembership, { _id: groups.school._id })).groupById!.memberRequests!
  expect(requests.map(({ user, message }) => [user!._id, message])).toEqual([
    [carl, 'They were removed from this group earlier.'],
    [anna, null],
  ])
  expect(notifications.list({ user: hana }).map(({ messageDetails }) => messageDetails.body)).toEqual([
    '**Carl** would like to join **CLASS**. They were removed from this group earlier.',
    '**Anna** would like to join **CLASS**.',
  ])
})

test("a removed person who signed up anonymously can't return with an earlier email invitation", async () => {
  openClass('private')
  users.update(hana, { isVerified: true })
  users.update(carl, { isVerified: true, isAnonymous: true, email: 'carl@x.org' })
  await ask(hana, BulkInviteUsersByEmail, { input: { groupId: groups.school._id, emailAndNames: [{ email: 'carl@x.org' }] } })
  await remove(carl)
  await join(carl)
  expect(standingOf(carl)).toBe('requested')
})

test("the children of a removed member can't join without approval", async () => {
  openClass('public')
  const child = person('Cleo', { type: 'child', guardian: carl })._id
  await remove(carl)
  await join(carl, child)
  expect(standingOf(child)).toBe('requested')
})

test('a person removed from a group still needs approval in its subgroups after the group was deleted', async () => {
  openClass('public')
  await remove(carl)
  removeGroup(users.get(hana)!, groups.school)
  await join(carl, carl, groups.trip)
  expect(standingOf(carl, groups.trip)).toBe('requested')
})

test('members keep the roles that a removed admin gave them', async () => {
  openClass('private')
  await giveRole(carl, bob)
  await remove(carl)
  expect(canEditCard(users.get(bob), channel)).toBe(true)
})

/** Carl's pupil signed up with a class code and is in the class. Carl has also connected with them and started a conversation. */
async function addPupil() {
  openClass('private')
  users.update(carl, { type: 'guardian', isVerified: true })
  const pupil = person('Pip', { type: 'child', guardian: carl, guardianCode: 'OWLS' })._id
  setStanding(groups.school, pupil, 'member')
  await ask(carl, UpdateConnection, { userId: pupil, action: 'requestConnection' })
  await ask(pupil, UpdateConnection, { userId: carl, action: 'acceptConnection' })
  return { pupil, threadId: await startConversation(carl, pupil) }
}

const startConversation = async (...participants: string[]) =>
  (await ask(participants[0], CreateMessageThread, { input: { participants } })).createMessageThread!._id

test('a removed teacher can no longer read the group through the accounts of pupils who stay in it', async () => {
  const { pupil } = await addPupil()
  const openPupil = async () => (await ask(carl, LoginToChildAccount, { input: { childId: pupil } })).loginToChildAccount!.token!
  const token = await openPupil()
  expect(readToken(token)).toBe(pupil)
  await remove(carl)
  expect(standingOf(pupil)).toBe('member')
  expect(readToken(token)).toBeUndefined()
  await expect(openPupil()).rejects.toThrow('from which you were removed')
  await remove(pupil)
  expect(readToken(await openPupil())).toBe(pupil)
})

test.each<[string, (pupil: string, threadId: string) => Promise<unknown>]>([
  ['write to them', (_, threadId) => ask(carl, AddMessage, { input: { threadId, text: 'Meet me at the side door' } })],
  ['start a conversation with them', (pupil) => startConversation(carl, pupil)],
  ['introduce them to a stranger', (pupil) => startConversation(carl, pupil, anna)],
  ['add them to another group', (pupil) => join(carl, pupil, createGroup(users.get(bob)!, { name: 'CLUB', settings: LEVELS.public }))],
  ['take them out of the group', (pupil) => ask(carl, AddUserToGroup, { groupId: groups.school._id, userId: pupil, remove: true })],
  ['rename them', (pupil) => ask(carl, UpdateUser, { _id: pupil, full_name: 'Side door at 3' })],
  ['close their account', (pupil) => ask(carl, DeactivateAccount, { userId: pupil })],
])("as long as a pupil is in the group, a teacher who was removed from it can't %s", async (_, attempt) => {
  const { pupil, threadId } = await addPupil()
  await remove(carl)
  await expect(attempt(pupil, threadId)).rejects.toThrow()
  await remove(pupil)
  await attempt(pupil, threadId)
})

test('a teacher who was removed from a public event can still act for the pupils in it', async () => {
  const { pupil } = await addPupil()
  groupRecords.update(groups.trip._id, { settings: LEVELS.public })
  setStanding(groups.school, carl, 'member')
  setStanding(groups.trip, pupil, 'member')
  await remove(carl, groups.trip)
  await ask(carl, UpdateUser, { _id: pupil, full_name: 'Pippa' })
  expect(users.get(pupil)!.profile.full_name).toBe('Pippa')
})

test('pupils of a removed teacher no longer see conversations with strangers, but those with admins of the group', async () => {
  const { pupil } = await addPupil()
  await startConversation(carl, pupil, anna)
  await remove(carl)
  await ask(hana, FlagUser, { _id: carl, block: true })
  const threadId = await startConversation(hana, pupil)
  await ask(hana, AddMessage, { input: { threadId, text: 'Carl has left' } })
  const { getUserMessageThreads } = await ask(pupil, GetUserMessageThreads)
  expect(getUserMessageThreads!.threads!.map((thread) => thread!._id)).toEqual([threadId])
})

test("an admin of a group can remove the only admin of its subgroup, but can't be removed from the subgroup themselves", async () => {
  openClass('private')
  setStanding(groups.trip, bob, 'admin')
  setStanding(groups.trip, hana, undefined)
  await remove(bob, groups.trip)
  expect([standingOf(bob, groups.trip), standingOf(hana, groups.trip)]).toEqual([undefined, 'admin'])
  await expect(remove(carl, groups.trip)).rejects.toThrow('can only be removed there')
  expect(standingOf(carl, groups.trip)).toBe('member')
})

test('the other admins of a group are told who has made somebody an admin or removed one, even if that person has blocked them', async () => {
  openClass('private')
  const newsOf = (user: string) => notifications.list({ user }, { order: 'publish' }).map(({ messageDetails }) => messageDetails.body)
  setStanding(groups.team, bob, 'admin')
  await ask(carl, FlagUser, { _id: hana, block: true })
  await ask(carl, AddUserToGroup, { groupId: groups.school._id, userId: bob, admin: true })
  await ask(carl, AddUserToGroup, { groupId: groups.school._id, userId: anna, admin: true })
  await join(anna)
  await ask(anna, FlagUser, { _id: carl, block: true })
  await ask(carl, AddUserToGroup, { groupId: groups.school._id, userId: hana, remove: true })
  const annaJoined = '**Anna** has joined **CLASS** as an administrator.'
  expect(newsOf(hana).slice(0, 2)).toEqual(['**Bob** is now an administrator of **CLASS**. **Carl** made this change.', annaJoined])
  expect(newsOf(bob)).toEqual([
    'You are now an administrator of **CLASS**.',
    annaJoined,
    '**Hana** is no longer an administrator of **CLASS**. **Carl** made this change.',
  ])
  // Anna has blocked Carl, who could write to her in the names.
  expect(newsOf(anna).at(-1)).toBe('The administrators of one of your groups have changed.')
})

test('a removed member loses their places at events, as a speaker and in jobs, and gets no news about them', async () => {
  openClass('private')
  const speakerSettings = { aliases: [carl, bob].map((url) => ({ type: 'alias_user', url })) }
  groupRecords.update(groups.trip._id, { eventOverviewDetails: { speakerSettings }, timeAndPlaceSettings: [{ speakerSettings }] })
  const party = addCard({ type: 'event', title: 'Party' }, channel)
  const job = addCard({ type: 'posting', title: 'Chaperone', postingSettings: { status: 'OPEN' } }, channel)
  for (const who of [carl, bob]) {
    rsvps.insert({ card: party._id, user: who, status: 'GOING', at: '' })
    applications.insert({ posting: job._id, user: who, status: 'ACCEPTED', createdAt: '', data: null })
  }
  await remove(carl)
  const speakers = speakersOf(groupRecords.get(groups.trip._id)!).map(({ user, sessions }) => [user._id, sessions.length])
  expect(speakers).toEqual([[bob, 1]])
  expect([...rsvps.list(), ...applications.list()].map(({ user }) => user)).toEqual([bob, bob])
  await ask(hana, UpdateCard, { cardUrl: party.url, deleteCard: true })
  const isTold = (user: string) => notifications.list({ user }).some(({ messageDetails }) => messageDetails.body?.includes('Party'))
  expect([isTold(carl), isTold(bob)]).toEqual([false, true])
})

test("the group's chat no longer shows posts from a removed member's feed, which they could still edit", async () => {
  openClass('private')
  const threadId = groupChat(groups.school, 'OFFICIAL_GROUP_CHAT')!._id
  const posts = [cards.first({ url: feedUrl(carl) }), channel].map((parent) =>
    addCard({ type: 'text', title: 'Cake', author: carl }, parent),
  )
  for (const { url } of posts) await ask(carl, AddMessage, { input: { threadId, text: 'Look', attachmentUrl: url } })
  const sharedPosts = async () =>
    (await ask(hana, GetMessagesForThread, { threadId })).getMessagesForThread!.messages!.filter((message) => message!.attachment).length
  expect(await sharedPosts()).toBe(2)
  await remove(carl)
  expect(await sharedPosts()).toBe(1)
})

test('the personal feed of a removed admin is no longer shown in the group', async () => {
  openClass('private')
  groupRecords.update(groups.school._id, {
    settings: { ...groups.school.settings, subscriptions: [feedUrl(carl), 'other'], dashboards: [{ url: feedUrl(carl) }] },
  })
  await remove(carl)
  expect(groupRecords.get(groups.school._id)!.settings).toMatchObject({ subscriptions: ['other'], dashboards: [] })
})
