import { AddComment, DeleteComment } from 'qv-core/graphql/comment/generated/mutations'
import { GetComment, GetCommentsForCard, GetCommentThread } from 'qv-core/graphql/comment/generated/queries'
import { OnNewComment, OnNewMessage } from 'qv-core/graphql/comment/generated/subscriptions'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { setMark } from '../card/marks'
import { openDatabase } from '../store/database'
import { cards, groups, memberships, pairId, users } from '../store/records'
import { ask, collectEvents, waitForEvents } from '../testing/api'

// A post by Anna in a private group of Anna, Ben and Cleo. Dora isn't a member.
beforeEach(() => {
  openDatabase(':memory:')
  for (const name of ['anna', 'ben', 'cleo', 'dora']) users.insert({ _id: name, type: 'normal', profile: { full_name: name }, created: 0 })
  groups.insert({ _id: 'g', username: 'g', profile: {}, settings: { protectionLevel: 'private' }, shelf: 's', created: 0, active: 0 })
  for (const user of ['anna', 'ben', 'cleo']) memberships.insert({ _id: pairId('g', user), group: 'g', user, standing: 'member', since: 0 })
  cards.insert({ _id: 's', url: 'shelf', type: 'shelf', parent: null, shelf: 's', group: 'g', author: null })
  cards.insert({ _id: 'p', url: 'post', type: 'text', title: 'Walk', parent: 's', shelf: 's', author: 'anna' })
})

const comment = async (author: string, body: string, parentId?: string) =>
  (await ask(author, AddComment, { streamId: 'post', body, parentId })).addComment!
const commentsFor = async (userId: string, cursor?: string | null) =>
  (await ask(userId, GetCommentsForCard, { url: 'post', cursor })).commentsForCard!
const count = async () => (await ask<{ card: { commentCount: number } }>('anna', '{ card(_id: "p") { commentCount } }')).card.commentCount

test('comments and their replies are listed newest first, page by page', async () => {
  const bodies = Array.from({ length: 12 }, (_, index) => `comment ${index}`)
  for (const body of bodies) await comment('ben', body)
  const first = await commentsFor('cleo')
  const second = await commentsFor('cleo', first.cursor)
  expect([...first.results!, ...second.results!].map(({ body }) => body)).toEqual(bodies.reverse())
  expect([first.hasMore, second.hasMore]).toEqual([true, false])

  const { _id } = first.results![0]!
  await comment('anna', 'one', _id)
  await comment('ben', 'two', _id)
  expect((await commentsFor('cleo')).results![0]).toMatchObject({
    childCount: 2,
    children: { results: [{ body: 'two' }, { body: 'one' }] },
  })
  expect(await count()).toBe(14)
})

test('only people who can view a card receive its comments live', async () => {
  const events = await Promise.all(
    ['anna', 'ben', 'dora', undefined].map((userId) => collectEvents(userId, OnNewComment, { urls: ['post'] })),
  )
  const deletions = await collectEvents('ben', OnNewMessage, { urls: ['post'] })
  const elsewhere = await collectEvents('ben', OnNewComment, { urls: ['shelf'] })
  const { _id } = await comment('anna', 'Who comes along?')
  const reply = await comment('ben', 'I do', _id)
  await waitForEvents()
  expect(events.map((comments) => comments.map(({ commentAdded }) => commentAdded?.body))).toEqual([
    ['Who comes along?', 'I do'],
    ['Who comes along?', 'I do'],
    [],
    [],
  ])
  expect(events[1]!.map(({ commentAdded }) => commentAdded?.loggedInUserCanEdit)).toEqual([false, true])
  expect(elsewhere).toEqual([])

  await expect(comment('dora', 'Me too')).rejects.toThrow('no longer exists')
  await expect(ask('cleo', DeleteComment, { _id })).rejects.toThrow('Only the author')
  expect(await ask('dora', GetCommentThread, { _id })).toEqual({ comment: null })
  expect(await commentsFor('dora')).toBeNull()

  await ask('anna', DeleteComment, { _id })
  await waitForEvents()
  expect(deletions).toMatchObject([{ commentDeleted: { _id, parentId: null, body: null } }])
  expect(await ask('ben', GetCommentThread, { _id: reply._id })).toEqual({ comment: null })
  expect(await count()).toBe(0)
})

test("a comment notifies the card's author, its followers, the person replied to and mentioned people", async () => {
  const notificationsOf = async (userId: string) =>
    (await ask(userId, GetNotificationsForLoggedInUser)).notificationsForLoggedInUser!.map(({ messageDetails }) => messageDetails)
  setMark('follow', 'cleo', 'p')
  setMark('follow', 'dora', 'p')
  const { _id } = await comment('ben', 'Nice *walk*')
  const body = '**ben** commented on **Walk**: Nice walk'
  expect(await notificationsOf('anna')).toMatchObject([
    { body: body, cta: { link: `custom:appendQueryParam:{"params":{"showComments":"post","comment":"${_id}"}}` } },
  ])
  expect(await notificationsOf('cleo')).toHaveLength(1)
  expect(await notificationsOf('ben')).toEqual([])
  expect(await notificationsOf('dora')).toEqual([])
  expect(await ask('anna', GetComment, { _id })).toMatchObject({
    comment: { bodyPreview: 'Nice walk', streamFollowerIds: ['cleo', 'dora'] },
  })

  setMark('follow', 'cleo', 'p', false)
  await comment('anna', 'Thanks [@cleo](qv:userMention:cleo)', _id)
  expect([(await notificationsOf('ben')).length, (await notificationsOf('cleo')).length]).toEqual([1, 2])

  await ask('ben', DeleteComment, { _id })
  expect([...(await notificationsOf('anna')), ...(await notificationsOf('ben')), ...(await notificationsOf('cleo'))]).toEqual([])
})

test("after one user has blocked another, comments are hidden between them, except from admins, and anonymous posts aren't", async () => {
  const thread = await comment('anna', 'Who comes along?')
  await comment('ben', 'I do')
  cards.insert({ _id: 'q', url: 'whisper', type: 'text', title: 'Alone', parent: 's', shelf: 's', author: 'anna', isAnonymous: true })
  const readComments = async (who: string) => {
    const { commentsForCard } = await ask(who, GetCommentsForCard, { url: 'post' })
    const { whisper } = await ask<{ whisper: object | null }>(who, '{ whisper: card(_id: "q") { title } }')
    return [commentsForCard?.results?.map(({ body }) => body), whisper !== null]
  }
  setMark('block', 'anna', 'ben')
  expect(await readComments('anna')).toEqual([['Who comes along?'], true])
  expect(await readComments('ben')).toEqual([undefined, true])
  expect(await readComments('cleo')).toEqual([['I do', 'Who comes along?'], true])
  await expect(comment('ben', 'Please', thread._id)).rejects.toThrow()

  memberships.update(pairId('g', 'ben'), { standing: 'admin' })
  expect(await readComments('ben')).toEqual([['I do', 'Who comes along?'], true])
})

test("people who have blocked an anonymous author are notified of the author's replies, but not of mere mentions", async () => {
  cards.update('p', { isAnonymous: true })
  const question = await comment('ben', 'Who are you?')
  setMark('block', 'ben', 'anna')
  const noticesAfter = async (...reply: [body: string, parentId?: string]) => {
    await comment('anna', ...reply)
    return (await ask('ben', GetNotificationsForLoggedInUser)).notificationsForLoggedInUser!.length
  }
  expect(await noticesAfter('I can see you, [@ben](qv:userMention:ben)')).toBe(0)
  expect(await noticesAfter('Nobody, [@ben](qv:userMention:ben)', question._id)).toBe(1)
})
