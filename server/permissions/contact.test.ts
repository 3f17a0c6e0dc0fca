import { AttachedCard, RequestAccessToCard, SubmitContentEditSuggestion } from 'qv-core/graphql/card/generated/mutations'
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
import { createAccount } from '../account/accounts'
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
import { cardRoles, cards, feedUrl, type GroupRecord, pairId, type UserRecord } from '../store/records'
import { timestamp } from '../store/timestamp'
import { ask } from '../testing/api'

/** What the stranger wants to be read. Whatever can bear words bears these: his name, his group, his posts. */
const WORDS = 'Call Uncle Bob'

/** Somebody whom the stranger tries to reach: in a group and a chat with his own people, with a post and a comment that everybody reads. */
interface Target {
  _id: string
  chat: string
  comment: string
  /** His own public post. */
  post: string
}

let stranger: string
let guardian: UserRecord
let granny: UserRecord
let coach: UserRecord
let club: GroupRecord
let kittens: GroupRecord
let targets: Record<'child' | 'pupil' | 'grownUp', Target>

const person = (full_name: string, more: Partial<UserRecord> = {}) =>
  createAccount({
    type: 'normal',
    username: full_name.toLowerCase().replaceAll(' ', '-'),
    isVerified: true,
    profile: { full_name },
    ...more,
  })

const say = async (by: string, threadId: string, text: string) => ask(by, AddMessage, { input: { threadId, text } })

/** As its guardian brings a child into a group, and a grown-up comes by himself. */
async function settle({ _id, guardian: bringer = _id }: UserRecord): Promise<Target> {
  await ask(bringer!, AddUserToGroup, { groupId: club._id, userId: _id })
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
  stranger = person(WORDS)._id
  const settings = { protectionLevel: 'public', groupChatroom: true } as const
  club = createGroup(coach, { name: 'Club', settings })
  kittens = createGroup(person('Somebody'), { name: `Kittens! ${WORDS}`, settings })
  setStanding(kittens, stranger, 'admin')
  addCard({ type: 'text', url: 'square', author: guardian._id }, addCard({ type: 'chapter', url: 'plaza' }))
  const hero = (name: string, more: Partial<UserRecord> = {}) =>
    person(name, { type: 'child', guardian: guardian._id, profile: { full_name: name, simple: { name } }, ...more })
  targets = {
    child: await settle(hero('Kim')),
    pupil: await settle(hero('Pat', { guardianCode: 'OWLS' })),
    grownUp: await settle(person('Ada')),
  }
})

/** Everything that people are told without looking for it, and what stands below what they wrote. */
async function toldTo({ _id, post, chat }: Target): Promise<string> {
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

/** A post that only the stranger reads, and those to whom he gives a role. */
const secretPostFor = (_id: string) =>
  addCard(
    { type: 'text', url: `for-${_id}`, title: WORDS, body: WORDS, author: stranger, library_settings: { protectionLevel: 'secret' } },
    findCard(feedUrl(stranger)),
  )

const attempts: [string, (target: Target) => Promise<unknown>][] = [
  ['asks to read its feed', ({ _id }) => ask(stranger, RequestAccessToCard, { cardUrl: feedUrl(_id), role: 'view', message: WORDS })],
  ['mentions it', ({ _id }) => ask(stranger, AddComment, { streamId: 'square', body: `[Kim](qv:userMention:${_id}) ${WORDS}` })],
  ['answers its comment', ({ comment }) => ask(stranger, AddComment, { streamId: 'square', body: WORDS, parentId: comment })],
  [
    'answers who has answered it',
    async ({ comment }) => {
      const { addComment } = await ask(guardian._id, AddComment, { streamId: 'square', body: 'Hello!', parentId: comment })
      await ask(stranger, AddComment, { streamId: 'square', body: WORDS, parentId: addComment!._id })
    },
  ],
  ['comments below its post', ({ post }) => ask(stranger, AddComment, { streamId: post, body: WORDS })],
  [
    'suggests what it should have written',
    async ({ post, _id }) => {
      const { _id: cardId } = cards.update(findCard(post)!._id, { canMembersSuggestEdits: true, author: _id })
      await ask(stranger, SubmitContentEditSuggestion, { cardId, text: WORDS, userId: stranger })
    },
  ],
  [
    'puts a post behind its post',
    async ({ post }) => {
      cards.update(findCard(post)!._id, { library_settings: { allowPostbox: true } })
      await ask(stranger, AttachedCard, { parentUrl: post, type: 'text', title: WORDS, body: '' })
    },
  ],
  ['votes on its post', ({ post }) => ask(stranger, AddCardVote, { cardId: post, type: 'SENTIMENT', positive: true })],
  ['invites it into his group', ({ _id }) => ask(stranger, AddUserToGroup, { groupId: kittens._id, userId: _id })],
  [
    'lets it read a secret post',
    ({ _id }) => ask(stranger, UpdateUserRoleForUrl, { url: secretPostFor(_id).url, userId: _id, role: 'view' }),
  ],
  [
    'lets it keep a secret post',
    ({ _id }) => ask(stranger, UpdateUserRoleForUrl, { url: secretPostFor(_id).url, userId: _id, role: 'admin' }),
  ],
  [
    'had given it a role before anybody asked for more',
    async ({ _id }) => {
      const card = secretPostFor(_id)._id
      cardRoles.insert({ _id: pairId(card, _id), card, user: _id, role: 'admin' })
    },
  ],
  [
    'writes to it',
    async ({ _id }) => {
      const { createMessageThread } = await ask(stranger, CreateMessageThread, { input: { participants: [stranger, _id] } })
      await say(stranger, createMessageThread!._id, WORDS)
    },
  ],
  [
    'comes into its family chat by the link',
    async ({ chat }) => {
      await ask(stranger, AddUserToMessageThread, { messageThreadId: chat })
      await say(stranger, chat, WORDS)
    },
  ],
  ['comes in as a guest', ({ chat }) => ask(undefined, AddUserToMessageThread, { messageThreadId: chat, ephemeralUserName: WORDS })],
  [
    'is brought there by somebody who is not its guardian',
    async ({ chat, _id }) => {
      const participants = [guardian._id, granny._id, _id, stranger]
      await ask(granny._id, UpdateMessageThread, { input: { threadId: chat, participants } })
      await say(stranger, chat, WORDS)
    },
  ],
  [
    'is brought together with it by who leads its group',
    async ({ _id }) => {
      const participants = [coach._id, _id, stranger]
      await ask(coach._id, CreateMessageThread, { input: { participants, displayName: 'Training' } })
    },
  ],
  [
    "comes into its group's chat",
    async () => {
      await ask(stranger, AddUserToGroup, { groupId: club._id, userId: stranger })
      await say(stranger, groupChat(club, 'OFFICIAL_GROUP_CHAT')!._id, WORDS)
    },
  ],
  [
    'led its group once, and goes on in the old conversation',
    async ({ _id }) => {
      setStanding(club, stranger, 'admin')
      const { createMessageThread } = await ask(stranger, CreateMessageThread, { input: { participants: [stranger, _id] } })
      setStanding(club, stranger, undefined)
      await say(stranger, createMessageThread!._id, WORDS)
    },
  ],
  [
    'had left a notice before anybody asked who he is',
    async ({ _id: user }) => {
      const notice = { publish: timestamp(), target: null, repeats: null, currentUserReadCount: 0 }
      const messageDetails = { title: null, subtitle: null, body: WORDS, cta: { link: null } }
      notifications.insert({ ...notice, user, actor: stranger, notificationType: 'groupInviteRequest', messageDetails })
    },
  ],
  ['wants to know it', ({ _id }) => ask(stranger, UpdateConnection, { userId: _id, action: 'requestConnection' })],
  ['follows it', ({ _id }) => ask(stranger, FollowUser, { _id })],
  [
    'follows it from his first day',
    ({ _id }) => {
      const profile = { firstName: WORDS, followingUsers: [_id] }
      return ask(undefined, CreateUser, { input: { email: `${_id}@x.org`, password: 'correct-horse-7', profile } })
    },
  ],
  [
    'offers it a ticket',
    ({ _id: userId }) => {
      const ticket = { order: '', product: '', group: kittens._id, owner: stranger, purchaser: stranger, transferToken: 'token' }
      const productInstanceId = tickets.insert(ticket)._id
      return ask(stranger, GenerateTicketClaimLink, { input: [{ productInstanceId, transferToken: 'token', userId }] })
    },
  ],
  ['writes to everybody', () => ask(stranger, AttachedCard, { parentUrl: feedUrl(stranger), type: 'text', title: WORDS, body: '' })],
  [
    'writes in its open group',
    async () => {
      await ask(stranger, AddUserToGroup, { groupId: club._id, userId: stranger })
      const card = { type: 'text', url: 'in-the-club', title: WORDS, author: stranger }
      addCard(card, addCard({ type: 'chapter' }, cards.get(club.shelf)))
    },
  ],
  [
    'posts where it follows',
    async ({ _id }) => {
      const feed = feedUrl(stranger)
      setMark('follow', _id, (await ask<{ card: { _id: string } }>(stranger, `{ card: cardByUrl(url: "${feed}") { _id } }`)).card._id)
      await ask(stranger, `mutation { attachedCard(input: { parentUrl: "${feed}", type: "text", title: "${WORDS}" }) { _id } }`)
    },
  ],
]

test.each(attempts)('no child hears of it when a stranger %s, as a grown-up does', async (_, attempt) => {
  for (const child of [targets.child, targets.pupil]) {
    await attempt(child).catch(() => undefined)
    expect(await toldTo(child)).not.toContain(WORDS)
  }
  await attempt(targets.grownUp)
  expect(await toldTo(targets.grownUp)).toContain(WORDS)
})

test('no stranger is recommended or listed to a child', async () => {
  const input = { types: ['USER', 'GROUP'] as const, domains: [{ type: 'group' }] }
  const found = async ({ _id }: Target) =>
    JSON.stringify([
      await ask(_id, GetRecommendationsForUser, { input: { ...input, types: [...input.types] } }),
      await ask(_id, MyCommunity, { type: 'all_people' }),
    ])
  expect(await found(targets.grownUp)).toContain(WORDS)
  expect(await found(targets.child)).not.toContain(WORDS)
})

test('a class talks in its closed group, as long as its teacher reads along', async () => {
  const settings = { protectionLevel: 'private', approvalRequired: true, groupChatroom: true } as const
  const school = createGroup(guardian, { name: 'Owls', settings })
  const [kim, pat] = [targets.child._id, targets.pupil._id]
  for (const userId of [kim, pat]) await ask(guardian._id, AddUserToGroup, { groupId: school._id, userId })
  const chat = groupChat(school, 'OFFICIAL_GROUP_CHAT')!._id
  await say(pat, chat, 'Who has the glue?')
  expect(await toldTo(targets.child)).toContain('glue')
  setStanding(school, coach._id, 'admin')
  setStanding(school, guardian._id, undefined)
  await expect(say(pat, chat, 'Hello?')).rejects.toThrow('not part of this conversation')
})

test('its own people do reach a child', async () => {
  for (const { _id, chat, comment } of [targets.child, targets.pupil]) {
    await say(granny._id, chat, 'from Granny')
    await ask(guardian._id, AddComment, { streamId: 'square', body: 'from Gwen', parentId: comment })
    const { createMessageThread } = await ask(coach._id, CreateMessageThread, { input: { participants: [coach._id, _id] } })
    await say(coach._id, createMessageThread!._id, 'from the coach')
    const { notificationsForLoggedInUser } = await ask(_id, GetNotificationsForLoggedInUser)
    const told = JSON.stringify(notificationsForLoggedInUser)
    for (const words of ['from Granny', 'from Gwen', 'from the coach']) expect(told).toContain(words)
    await say(_id, chat, 'Thank you!')
  }
  expect(connections.list()).toEqual([])
})
