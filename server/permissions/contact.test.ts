import {
  ApplyToPosting,
  AttachedCard,
  AttachedChapter,
  MoveCard,
  RequestAccessToCard,
  SubmitContentEditSuggestion,
} from 'qv-core/graphql/card/generated/mutations'
import { GetCardByURL, NewsFeed } from 'qv-core/graphql/card/generated/queries'
import { AddCardVote } from 'qv-core/graphql/card/generated/voteMutations'
import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import { GetCommentsForCard } from 'qv-core/graphql/comment/generated/queries'
import { AddMessage, AddUserToMessageThread, CreateMessageThread, UpdateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import { GetMessagesForThread, GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import {
  AddUserToGroup,
  CreateUser,
  FollowUser,
  GenerateTicketClaimLink,
  UpdateConnection,
  UpdateUserRoleForUrl,
} from 'qv-core/graphql/user/generated/mutations'
import { GetRecommendationsForUser, MyCommunity, MyGroups } from 'qv-core/graphql/user/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { findCard } from '../card/card'
import { setMark } from '../card/marks'
import { addCard } from '../card/tree'
import { tickets } from '../commerce/order'
import { groupChat } from '../conversation/groupChats'
import { createGroup } from '../group/changes'
import { setStanding } from '../group/standing'
import { notifications } from '../notification/notificationRecords'
import { connections } from '../people/connection'
import { openDatabase } from '../store/database'
import { cardRoles, cards, feedUrl, type GroupRecord, pairId, type UserRecord, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { ask } from '../testing/api'
import { person } from '../testing/person'
import { canViewCard } from '.'

/** The stranger's name, group and posts all contain this text. */
const STRANGER_TEXT = 'Call Uncle Bob'

/** A person whom the stranger tries to reach, with a group, a chat with people they know, a public post and a public comment. */
interface Target {
  _id: string
  chat: string
  comment: string
  /** URL of their public post. */
  post: string
}

let stranger: string
let guardian: UserRecord
let granny: UserRecord
let coach: UserRecord
let club: GroupRecord
let kittens: GroupRecord
let targets: Record<'child' | 'pupil' | 'grownUp', Target>

const say = async (by: string, threadId: string, text: string) => ask(by, AddMessage, { input: { threadId, text } })

/** Guardians add their children to the group, adults join by themselves. */
async function createTarget({ _id, guardian: addedBy = _id }: UserRecord): Promise<Target> {
  await ask(addedBy!, AddUserToGroup, { groupId: club._id, userId: _id })
  const participants = [...new Set([guardian._id, granny._id, _id])]
  const chat = (await ask(guardian._id, CreateMessageThread, { input: { participants, displayName: 'Home' } })).createMessageThread!._id
  const comment = (await ask(_id, AddComment, { streamId: 'square', body: 'Hello!' })).addComment!._id
  const { url } = addCard({ type: 'text', url: `post-of-${_id}`, body: 'My kite', author: _id }, findCard('plaza'))
  return { _id, chat, comment, post: url }
}

beforeEach(async () => {
  openDatabase(':memory:')
  guardian = person('Gwen', { type: 'guardian' })
  granny = person('Granny')
  coach = person('Coach')
  stranger = person(STRANGER_TEXT)._id
  const settings = { protectionLevel: 'public', groupChatroom: true } as const
  club = createGroup(coach, { name: 'Club', settings })
  kittens = createGroup(person('Somebody'), { name: `Kittens! ${STRANGER_TEXT}`, settings })
  setStanding(kittens, stranger, 'admin')
  addCard({ type: 'text', url: 'square', author: guardian._id }, addCard({ type: 'chapter', url: 'plaza' }))
  const hero = (name: string, more: Partial<UserRecord> = {}) =>
    person(name, { type: 'child', guardian: guardian._id, profile: { full_name: name, simple: { name } }, ...more })
  targets = {
    child: await createTarget(hero('Kim')),
    pupil: await createTarget(hero('Pat', { guardianCode: 'OWLS' })),
    grownUp: await createTarget(person('Ada')),
  }
})

/** Everything that a person gets without looking for it: messages, notifications, feeds, and replies to their posts and comments. */
async function receivedBy({ _id, post, chat }: Target): Promise<string> {
  const { getUserMessageThreads } = await ask(_id, GetUserMessageThreads, { userId: _id })
  const threads = [chat, ...(getUserMessageThreads?.threads ?? []).map((thread) => thread!._id)]
  return JSON.stringify([
    getUserMessageThreads,
    await Promise.all(threads.map((threadId) => ask(_id, GetMessagesForThread, { threadId }).catch(() => null))),
    await ask(_id, GetNotificationsForLoggedInUser),
    await ask(_id, GetCommentsForCard, { url: post }),
    await ask(_id, `{ cardByUrl(url: "${post}") { children { title } } }`),
    await ask(_id, '{ commentsForCard(url: "square") { results { children { results { body children { results { body } } } } } } }'),
    await ask(_id, MyGroups, {}),
    await ask(_id, NewsFeed, {}),
    ...(await Promise.all((['followers', 'connections'] as const).map((type) => ask(_id, MyCommunity, { type })))),
    (await ask(_id, GetCardByURL, { url: `for-${_id}` })).cardByUrl?.body,
  ])
}

/** A secret post by the stranger, who can give a person a role on it to make them read it. */
const secretPostFor = (_id: string) =>
  addCard(
    {
      type: 'text',
      url: `for-${_id}`,
      title: STRANGER_TEXT,
      body: STRANGER_TEXT,
      author: stranger,
      library_settings: { protectionLevel: 'secret' },
    },
    findCard(feedUrl(stranger)),
  )

const attempts: [string, (target: Target) => Promise<unknown>][] = [
  [
    'asks for access to their feed',
    ({ _id }) => ask(stranger, RequestAccessToCard, { cardUrl: feedUrl(_id), role: 'view', message: STRANGER_TEXT }),
  ],
  ['mentions them', ({ _id }) => ask(stranger, AddComment, { streamId: 'square', body: `[Kim](qv:userMention:${_id}) ${STRANGER_TEXT}` })],
  ['replies to their comment', ({ comment }) => ask(stranger, AddComment, { streamId: 'square', body: STRANGER_TEXT, parentId: comment })],
  [
    'replies to a reply to their comment',
    async ({ comment }) => {
      const { addComment } = await ask(guardian._id, AddComment, { streamId: 'square', body: 'Hello!', parentId: comment })
      await ask(stranger, AddComment, { streamId: 'square', body: STRANGER_TEXT, parentId: addComment!._id })
    },
  ],
  ['comments on their post', ({ post }) => ask(stranger, AddComment, { streamId: post, body: STRANGER_TEXT })],
  [
    'suggests an edit of their post',
    async ({ post, _id }) => {
      const { _id: cardId } = cards.update(findCard(post)!._id, { canMembersSuggestEdits: true, author: _id })
      await ask(stranger, SubmitContentEditSuggestion, { cardId, text: STRANGER_TEXT, userId: stranger })
    },
  ],
  [
    'adds a post below their post',
    async ({ post }) => {
      cards.update(findCard(post)!._id, { library_settings: { allowPostbox: true } })
      await ask(stranger, AttachedCard, { parentUrl: post, type: 'text', title: STRANGER_TEXT, body: '' })
    },
  ],
  ['votes on their post', ({ post }) => ask(stranger, AddCardVote, { cardId: post, type: 'SENTIMENT', positive: true })],
  ['invites them to a group', ({ _id }) => ask(stranger, AddUserToGroup, { groupId: kittens._id, userId: _id })],
  [
    'gives them access to a secret post',
    ({ _id }) => ask(stranger, UpdateUserRoleForUrl, { url: secretPostFor(_id).url, userId: _id, role: 'view' }),
  ],
  [
    'makes them admin of a secret post',
    ({ _id }) => ask(stranger, UpdateUserRoleForUrl, { url: secretPostFor(_id).url, userId: _id, role: 'admin' }),
  ],
  [
    'gave them a role before strangers were restricted',
    async ({ _id }) => {
      const card = secretPostFor(_id)._id
      cardRoles.insert({ _id: pairId(card, _id), card, user: _id, role: 'admin' })
    },
  ],
  [
    'sends them a message',
    async ({ _id }) => {
      const { createMessageThread } = await ask(stranger, CreateMessageThread, { input: { participants: [stranger, _id] } })
      await say(stranger, createMessageThread!._id, STRANGER_TEXT)
    },
  ],
  [
    'joins their family chat by its link',
    async ({ chat }) => {
      await ask(stranger, AddUserToMessageThread, { messageThreadId: chat })
      await say(stranger, chat, STRANGER_TEXT)
    },
  ],
  [
    'joins their family chat as a guest',
    ({ chat }) => ask(undefined, AddUserToMessageThread, { messageThreadId: chat, ephemeralUserName: STRANGER_TEXT }),
  ],
  [
    'is added to their family chat by somebody other than their guardian',
    async ({ chat, _id }) => {
      const participants = [guardian._id, granny._id, _id, stranger]
      await ask(granny._id, UpdateMessageThread, { input: { threadId: chat, participants } })
      await say(stranger, chat, STRANGER_TEXT)
    },
  ],
  [
    'is added to a conversation with them by an admin of their group',
    async ({ _id }) => {
      const participants = [coach._id, _id, stranger]
      await ask(coach._id, CreateMessageThread, { input: { participants, displayName: 'Training' } })
    },
  ],
  [
    'writes in the chat of their group',
    async () => {
      await ask(stranger, AddUserToGroup, { groupId: club._id, userId: stranger })
      await say(stranger, groupChat(club, 'OFFICIAL_GROUP_CHAT')!._id, STRANGER_TEXT)
    },
  ],
  [
    'was an admin of their group and continues the old conversation',
    async ({ _id }) => {
      setStanding(club, stranger, 'admin')
      const { createMessageThread } = await ask(stranger, CreateMessageThread, { input: { participants: [stranger, _id] } })
      setStanding(club, stranger, undefined)
      await say(stranger, createMessageThread!._id, STRANGER_TEXT)
    },
  ],
  [
    'sent a notification before strangers were restricted',
    async ({ _id: user }) => {
      const notice = { publish: timestamp(), target: null, repeats: null, currentUserReadCount: 0 }
      const messageDetails = { title: null, subtitle: null, body: STRANGER_TEXT, cta: { link: null } }
      notifications.insert({ ...notice, user, actor: stranger, notificationType: 'groupInviteRequest', messageDetails })
    },
  ],
  ['sends them a connection request', ({ _id }) => ask(stranger, UpdateConnection, { userId: _id, action: 'requestConnection' })],
  ['follows them', ({ _id }) => ask(stranger, FollowUser, { _id })],
  [
    'follows them at sign-up',
    ({ _id }) => {
      const profile = { firstName: STRANGER_TEXT, followingUsers: [_id] }
      return ask(undefined, CreateUser, { input: { email: `${_id}@x.org`, password: 'correct-horse-7', profile } })
    },
  ],
  [
    'offers them a ticket',
    ({ _id: userId }) => {
      const ticket = { order: '', product: '', group: kittens._id, owner: stranger, purchaser: stranger, transferToken: 'token' }
      const productInstanceId = tickets.insert(ticket)._id
      return ask(stranger, GenerateTicketClaimLink, { input: [{ productInstanceId, transferToken: 'token', userId }] })
    },
  ],
  [
    'writes a public post',
    () => ask(stranger, AttachedCard, { parentUrl: feedUrl(stranger), type: 'text', title: STRANGER_TEXT, body: '' }),
  ],
  [
    'writes a post in their open group',
    async () => {
      await ask(stranger, AddUserToGroup, { groupId: club._id, userId: stranger })
      const card = { type: 'text', url: 'in-the-club', title: STRANGER_TEXT, author: stranger }
      addCard(card, addCard({ type: 'chapter' }, cards.get(club.shelf)))
    },
  ],
  [
    'writes a post in a feed that they follow',
    async ({ _id }) => {
      const feed = feedUrl(stranger)
      setMark('follow', _id, (await ask<{ card: { _id: string } }>(stranger, `{ card: cardByUrl(url: "${feed}") { _id } }`)).card._id)
      await ask(stranger, `mutation { attachedCard(input: { parentUrl: "${feed}", type: "text", title: "${STRANGER_TEXT}" }) { _id } }`)
    },
  ],
]

test.each(attempts)('a child never gets the message when a stranger %s, but an adult does', async (_, attempt) => {
  for (const child of [targets.child, targets.pupil]) {
    await attempt(child).catch(() => undefined)
    expect(await receivedBy(child)).not.toContain(STRANGER_TEXT)
  }
  await attempt(targets.grownUp)
  expect(await receivedBy(targets.grownUp)).toContain(STRANGER_TEXT)
})

test('a stranger with a role on their own posts is still hidden from children', async () => {
  const library = addCard({ type: 'library', author: person('Ruth', { isUserSuperAdmin: true })._id })
  const [channel, publicChapter] = [cards.get(club.shelf), library].map(
    (parent) => addCard({ type: 'chapter', library_settings: { allowPostbox: true } }, parent).url,
  ) as [string, string]
  await ask(stranger, AddUserToGroup, { groupId: club._id, userId: stranger })
  const post = async (parentUrl: string) =>
    (await ask(stranger, AttachedCard, { parentUrl, type: 'text', title: STRANGER_TEXT, body: '' })).attachedCard!.url!
  const chapter = async (parentUrl: string) =>
    (await ask(stranger, AttachedChapter, { parentUrl, title: STRANGER_TEXT })).attachedChapter!.url!
  const takeRole = (url: string) => ask(stranger, UpdateUserRoleForUrl, { url, userId: stranger, role: 'admin' })

  const moved = await post(feedUrl(stranger))
  await takeRole(moved)
  await ask(stranger, MoveCard, { cardUrl: moved, newParentUrl: channel })
  const ownChapter = await chapter(feedUrl(stranger))
  const movedByCoach = await post(ownChapter)
  for (const userId of [stranger, coach._id]) await ask(stranger, UpdateUserRoleForUrl, { url: ownChapter, userId, role: 'admin' })
  await ask(coach._id, MoveCard, { cardUrl: ownChapter, newParentUrl: channel })
  const inLibrary = await chapter(await post(publicChapter))
  await takeRole(inLibrary)
  const urls = [moved, movedByCoach, inLibrary, await post(inLibrary), await chapter(moved), await chapter(feedUrl(stranger))]
  const titlesFor = async (who: string) =>
    (await Promise.all(urls.map((url) => ask(who, GetCardByURL, { url })))).map(({ cardByUrl }) => cardByUrl?.title ?? null)
  expect(await titlesFor(targets.grownUp._id)).toEqual(urls.map(() => STRANGER_TEXT))
  expect(await titlesFor(targets.child._id)).toEqual(urls.map(() => null))
})

test('children can read what editors of a public library post', async () => {
  const ruth = person('Ruth', { isUserSuperAdmin: true })._id
  const library = addCard({ type: 'library', author: ruth })
  const { url } = addCard({ type: 'chapter', author: granny._id }, library)
  await ask(ruth, UpdateUserRoleForUrl, { url, userId: coach._id, role: 'admin' })
  const story = (await ask(coach._id, AttachedCard, { parentUrl: url, type: 'text', title: 'The fox', body: '' })).attachedCard!.url!
  setStanding(club, targets.child._id, undefined)
  expect((await ask(targets.child._id, GetCardByURL, { url: story })).cardByUrl?.title).toBe('The fox')
})

test("members of a child's closed group can't talk to them where their guardian can't read it", async () => {
  const settings = { protectionLevel: 'private', approvalRequired: true } as const
  const choir = createGroup(coach, { name: 'Choir', settings })
  for (const each of [targets.child._id, targets.grownUp._id, stranger]) setStanding(choir, each, 'member')
  const channel = addCard({ type: 'chapter', library_settings: { allowPostbox: true } }, cards.get(choir.shelf))
  users.update(stranger, { profile: { full_name: STRANGER_TEXT, protectionLevel: 'private' } })
  const diary = addCard({ type: 'text', url: 'diary', author: stranger }, findCard(feedUrl(stranger)))
  const job = addCard({ type: 'posting', url: 'job', author: stranger, postingSettings: { status: 'OPEN' } }, channel)
  const childsJob = addCard({ type: 'posting', author: targets.child._id, postingSettings: { status: 'OPEN' } }, channel)
  await expect(ask(stranger, ApplyToPosting, { input: { url: childsJob.url } })).rejects.toThrow('Only this hero')
  const answer = (who: string) => [
    ask(who, AddComment, { streamId: diary.url, body: 'Hello!' }),
    ask(who, ApplyToPosting, { input: { url: job.url } }),
  ]
  await Promise.all(answer(targets.grownUp._id))
  for (const refused of answer(targets.child._id)) await expect(refused).rejects.toThrow()
})

test('strangers are neither recommended to a child nor listed for them', async () => {
  const input = { types: ['USER', 'GROUP'] as const, domains: [{ type: 'group' }] }
  const found = async ({ _id }: Target) =>
    JSON.stringify([
      await ask(_id, GetRecommendationsForUser, { input: { ...input, types: [...input.types] } }),
      await ask(_id, MyCommunity, { type: 'all_people' }),
    ])
  expect(await found(targets.grownUp)).toContain(STRANGER_TEXT)
  expect(await found(targets.child)).not.toContain(STRANGER_TEXT)
})

test('classmates can chat in their closed group as long as their teacher is part of it', async () => {
  const settings = { protectionLevel: 'private', approvalRequired: true, groupChatroom: true } as const
  const school = createGroup(guardian, { name: 'Owls', settings })
  const [kim, pat] = [targets.child._id, targets.pupil._id]
  for (const userId of [kim, pat]) await ask(guardian._id, AddUserToGroup, { groupId: school._id, userId })
  const chat = groupChat(school, 'OFFICIAL_GROUP_CHAT')!._id
  await say(pat, chat, 'Who has the glue?')
  expect(await receivedBy(targets.child)).toContain('glue')
  setStanding(school, coach._id, 'admin')
  setStanding(school, guardian._id, undefined)
  await expect(say(pat, chat, 'Hello?')).rejects.toThrow('not part of this conversation')
})

test('a child can read the posts of a teacher who has blocked their guardian, but not of one whom their guardian has blocked', () => {
  const channel = addCard({ type: 'chapter' }, cards.get(club.shelf))
  const posts = [false, true].map((isAnonymous) => addCard({ type: 'text', author: coach._id, isAnonymous }, channel))
  const readableBy = ({ _id }: { _id: string }) => posts.map((post) => canViewCard(users.get(_id), post))
  setMark('block', coach._id, guardian._id)
  expect([targets.child, guardian].map(readableBy)).toEqual([
    [true, true],
    [false, true],
  ])
  setMark('block', guardian._id, coach._id)
  expect([targets.child, guardian].map(readableBy)).toEqual([
    [false, false],
    [false, true],
  ])
  // Outside of the club, the coach is a stranger.
  setStanding(club, targets.child._id, undefined)
  expect(readableBy(targets.child)).toEqual([false, false])
})

test('a child can be contacted by people they know', async () => {
  for (const { _id, chat, comment } of [targets.child, targets.pupil]) {
    await say(granny._id, chat, 'from Granny')
    await ask(guardian._id, AddComment, { streamId: 'square', body: 'from Gwen', parentId: comment })
    const { createMessageThread } = await ask(coach._id, CreateMessageThread, { input: { participants: [coach._id, _id] } })
    await say(coach._id, createMessageThread!._id, 'from the coach')
    const { notificationsForLoggedInUser } = await ask(_id, GetNotificationsForLoggedInUser)
    const received = JSON.stringify(notificationsForLoggedInUser)
    for (const words of ['from Granny', 'from Gwen', 'from the coach']) expect(received).toContain(words)
    await say(_id, chat, 'Thank you!')
  }
  expect(connections.list()).toEqual([])
})
