import type { TypedDocumentNode } from '@apollo/client'
import {
  AddPledge,
  ApplyToPosting,
  ArchiveCard,
  AttachedBook,
  AttachedCard,
  AttachedChapter,
  AttachedLibrary,
  AttachedShelf,
  CreateCard,
  CreateRainbowRoad,
  FollowCard,
  MoveCard,
  NotifyGroupsOfTarget,
  RequestAccessToCard,
  SubmitContentEditSuggestion,
  UpdateCard,
  UpdateCardRankOrder,
  UpdatePlatform,
  UpdateRainbowRoad,
  UpdateTagsOnCard,
} from 'qv-core/graphql/card/generated/mutations'
import { BooksFromShelf, GetShelfByUrl, SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { BookAdded } from 'qv-core/graphql/card/generated/subscriptions'
import { AddCardVote } from 'qv-core/graphql/card/generated/voteMutations'
import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import { CreateTag } from 'qv-core/graphql/tag/generated/mutations'
import { AddUserToGroup, DeactivateAccount, ReactivateAccount, UpdateUserRoleForUrl } from 'qv-core/graphql/user/generated/mutations'
import { beforeEach, expect, test, vi } from 'vitest'
import { notifications } from '../notification/notificationRecords'
import { createPersonalFeed, personalFeedOf } from '../people/personalFeed'
import { cards, groups, users } from '../store/records'
import { ask, collectEvents, waitForEvents } from '../testing/api'
import { addPosts, openTestGroup, type TestGroup } from '../testing/testGroup'
import { setMark } from './marks'
import { addCard } from './tree'

let village: TestGroup
beforeEach(() => {
  village = openTestGroup()
})

const post = async (who: string, variables: object = {}) =>
  (await ask(who, AttachedCard, { parentUrl: village.chapter.url, type: 'text', body: 'Hello', ...variables })).attachedCard!

const read = async (who: string | undefined, url: string) => (await ask(who, SingleCardByURL, { url })).cardByUrl!

test('a rejected mutation on cards changes nothing, and its error message says why', async () => {
  const [card] = addPosts(village.chapter, 'post')
  addCard({ type: 'library', title: 'Library', url: 'library', author: 'anna' })
  const before = cards.list()
  const { url, _id } = card
  const chapter = village.chapter.url
  const text = { type: 'text', body: '' }
  const board = { type: 'metachannel', body: '', aliases: [{ url: chapter, type: 'chapter' }] }
  const cases: [string | undefined, TypedDocumentNode<unknown, never>, object, string][] = [
    [undefined, AttachedCard, { ...text, parentUrl: chapter }, 'log in first'],
    ['cleo', AttachedCard, { ...text, parentUrl: chapter }, "can't post here"],
    ['ben', AttachedCard, { ...text, parentUrl: chapter, authorID: 'anna' }, 'on behalf of others'],
    ['ben', AttachedCard, { ...text, parentUrl: chapter, type: 'chapter' }, "can't post here"],
    ['ben', AttachedCard, { ...text, parentUrl: village.book.url }, "can't be posted here"],
    ['ben', AttachedCard, { ...text, parentUrl: chapter, type: 'link', link: 'java\nscript:alert(1)' }, "can't be used"],
    ['ben', AttachedCard, text, 'choose where'],
    ['ben', AttachedCard, { ...text, type: 'formspec', url: 'job-posting-formspec' }, 'Only administrators'],
    ['ben', AttachedCard, { ...text, type: 'formspec', url: `group-formspec-${village.group._id}` }, 'Only administrators'],
    ['ben', AttachedChapter, { parentUrl: village.book.url, title: 'Mine' }, "can't change"],
    ['anna', AttachedChapter, { parentUrl: village.book.url, title: ' ' }, 'enter a title'],
    ['anna', AttachedShelf, { parentUrl: 'library', title: '' }, 'enter a title'],
    ['anna', AttachedLibrary, { title: 'Mine' }, "can't create libraries"],
    ['cleo', UpdateCard, { cardID: _id, title: 'Hers' }, "can't change"],
    ['cleo', UpdateCard, { cardID: _id, deleteCard: true }, "can't change"],
    ['ben', UpdateCard, { cardID: _id, authorID: 'anna' }, 'on behalf of others'],
    ['ben', UpdateCard, { cardID: _id, type: 'shelf' }, 'type of this card'],
    ['ben', AttachedCard, { ...board, parentUrl: chapter }, 'that it is in'],
    ['ben', UpdateCard, { cardID: _id, ...board }, 'that it is in'],
    ['cleo', MoveCard, { cardUrl: url, newParentUrl: chapter, duplicate: true }, "can't change"],
    ['ben', UpdateCardRankOrder, { cardUrl: url }, "can't change this order"],
    ['cleo', ArchiveCard, { cardUrl: url }, "can't change"],
    ['cleo', UpdateTagsOnCard, { cardUrl: url, tags: [] }, "can't change"],
    ['cleo', SubmitContentEditSuggestion, { cardId: _id, text: 'Better' }, 'turned off'],
    [
      'ben',
      NotifyGroupsOfTarget,
      { input: { groupIds: [village.group._id], target: { id: _id, collection: 'CONTENT_CARD' } } },
      'Only administrators',
    ],
    ['anna', UpdatePlatform, { input: { platformSettings: { platformGroupOwner: village.group._id } } }, 'Only administrators'],
    ['ben', AddCardVote, { cardId: _id, type: 'QUALITY', starCount: 6 }, 'does not count'],
    ['ben', AddPledge, { input: { url, pledgeId: 'x' } }, 'no longer exists'],
    ['ben', ApplyToPosting, { input: { url } }, 'not a posting'],
  ]
  for (const [who, document, variables, sentence] of cases)
    await expect(ask(who, document, variables as never), `${who} ${JSON.stringify(variables)}`).rejects.toThrow(sentence)
  expect(cards.list()).toEqual(before)
})

test.each([
  ['secret', null],
  ['private', 'Hikers'],
] as const)("non-members of a %s group can't see the content of its cards", async (protectionLevel, title) => {
  village = openTestGroup({ protectionLevel })
  const [{ _id, url }] = addPosts(village.chapter, 'post')
  cards.update(_id, { body: 'Words', aliases: [{ url: village.chapter.url, type: 'chapter', title: 'x' }] })

  const withheld = await read('cleo', url)
  expect(withheld).toMatchObject({
    url,
    title: null,
    body: null,
    media: null,
    aliases: null,
    links: null,
    author: null,
    commentCount: null,
  })
  expect(withheld.reference).toMatchObject({ chapterSource: null, groupSource: title && { _id: village.group._id } })
  const shelf = { url: village.shelf.url }
  expect((await ask('cleo', GetShelfByUrl, shelf)).cardByUrl).toMatchObject({
    title,
    currentViewPermissions: { level: protectionLevel, canUserView: false },
  })
  expect((await ask('cleo', BooksFromShelf, shelf)).booksFromShelf).toEqual([])
  expect(await read('ben', url)).toMatchObject({ title: 'post', body: 'Words', reference: { chapterSource: { url: village.chapter.url } } })
})

test('the author of a link collection decides whether it is shown as a list', async () => {
  const make = async (type: string) =>
    (await ask('ben', CreateCard, { input: { parentUrl: village.chapter.url, type, defaultViewType: 'listview' } })).attachedCard!
  const links = await make('linktile')
  expect(links.library_settings!.defaultViewType).toBe('listview')
  expect((await make('text')).library_settings?.defaultViewType ?? null).toBeNull()
  await ask('ben', UpdateCard, { cardID: links._id, defaultViewType: 'fullview' })
  expect((await read('ben', links.url!)).library_settings!.defaultViewType).toBe('fullview')
})

test('the protection level and similar settings of a new post are only stored if an admin sends them', async () => {
  const settings = { protectionLevel: 'public', isTemplate: true, engagementTypes: ['comment'] } as const
  const library_settings = { protectionLevel: null, engagementTypes: null }
  expect(await post('ben', settings)).toMatchObject({ vs: '1.0.2', isTemplate: null, library_settings })
  expect(await post('anna', settings)).toMatchObject({
    isTemplate: true,
    library_settings: { protectionLevel: 'public', engagementTypes: ['comment'] },
  })

  await ask('anna', UpdateCard, { cardID: village.chapter._id, postTypes: ['text'] })
  await expect(post('ben', { type: 'blog' })).rejects.toThrow("isn't allowed here")
})

test("a member who edits or moves a post can't change its protection level and similar settings", async () => {
  village = openTestGroup({ protectionLevel: 'private' })
  const settings = { protectionLevel: 'public', engagementTypes: ['comment'], pinned: true } as const
  const [first, second] = [await post('ben'), await post('ben')]
  await ask('anna', UpdateCard, { cardID: village.chapter._id, postTypes: ['text', 'rainbow_road'] })
  const change = async (who: string, variables: object) => (await ask(who, UpdateCard, { cardID: first._id, ...variables })).updateCard!
  const unchanged = { protectionLevel: null, engagementTypes: null }
  expect(await change('ben', { ...settings, body: 'New' })).toMatchObject({
    body: 'New',
    rankOrder: first.rankOrder,
    library_settings: unchanged,
  })
  expect(first.updateFeatureConstraints!.featuresUserCanEdit).toContainEqual(expect.objectContaining({ field: 'body', canUpdate: true }))
  await expect(change('ben', { type: 'blog' })).rejects.toThrow("isn't allowed here")
  await expect(ask('ben', UpdateUserRoleForUrl, { url: first.url!, userId: 'cleo', role: 'view' })).rejects.toThrow("can't change")

  const road = await post('ben', { type: 'rainbow_road', title: 'Way' })
  const input = { cardID: road._id, protectionLevel: 'public' as const, title: 'Long way' }
  const updatedRoad = (await ask('ben', UpdateRainbowRoad, { input })).updateRainbowRoad!
  expect([updatedRoad.title, cards.get(road._id)!.library_settings?.protectionLevel ?? null]).toEqual(['Long way', null])

  createPersonalFeed(users.get('ben')!)
  const feed = personalFeedOf(users.get('ben')!)!.url
  const moved = await post('ben', { ...settings, parentUrl: feed })
  expect(moved.library_settings).toMatchObject({ protectionLevel: 'public' })
  const move = async (who: string, cardUrl: string, newParentUrl: string) => (await ask(who, MoveCard, { cardUrl, newParentUrl })).moveCard!
  await move('ben', moved.url!, village.chapter.url)
  expect((await read('ben', moved.url!)).library_settings).toMatchObject(unchanged)
  await move('ben', second.url!, feed)
  await ask('anna', AddComment, { streamId: first.url!, body: 'Between us' })
  await expect(move('ben', first.url!, feed)).rejects.toThrow('Others have replied')
  expect(await change('anna', settings)).toMatchObject({ library_settings: { protectionLevel: 'public', engagementTypes: ['comment'] } })
})

test("a moved post keeps the editors whom the group's admins have chosen", async () => {
  const url = (await post('ben')).url!
  await ask('anna', UpdateUserRoleForUrl, { url, userId: 'cleo', role: 'admin' })
  const { url: newParentUrl } = addCard({ type: 'chapter', library_settings: { allowPostbox: true } }, village.shelf)
  await ask('ben', MoveCard, { cardUrl: url, newParentUrl })
  expect((await read('cleo', url)).loggedInUserCanEdit).toBe(true)
})

test("non-members can only request view access to a group's cards, and people who leave the group lose their card roles", async () => {
  village = openTestGroup({ protectionLevel: 'private' })
  const { url } = village.shelf
  await ask('cleo', RequestAccessToCard, { cardUrl: url, role: 'admin' })
  const [notification] = notifications.list({ user: 'anna' })
  expect(notification!.messageDetails.cta!.link).toContain('"role":"view"')
  const offered = async (who: string) => (await ask(who, FollowCard, { url })).followCard!.cardActionsAllowed
  expect([await offered('ben'), await offered('anna')]).toEqual([['unfollow', 'adminJoin'], ['unfollow']])
  await ask('ben', RequestAccessToCard, { cardUrl: url, role: 'admin' })
  expect(await offered('ben')).toEqual(['unfollow', 'cancelJoinRequest'])
  expect(notifications.list({ user: 'anna' }).map(({ messageDetails }) => messageDetails.body)).toContain(
    '**ben** would like to be an administrator of **Hikers**.',
  )
  await ask('anna', UpdateUserRoleForUrl, { url, userId: 'cleo', role: 'admin' })
  await ask('anna', AddUserToGroup, { groupId: village.group._id, userId: 'cleo', remove: true })
  expect(await read('cleo', url)).toMatchObject({ title: 'Hikers', loggedInUserCanEdit: null })
})

test('cards that belong to a post have the same visibility as the post', async () => {
  village = openTestGroup({ protectionLevel: 'private' })
  const task = await post('ben', { parentUrl: null, type: 'task', title: 'Task', protectionLevel: 'public' })
  const pledge = await post('ben', {
    parentUrl: null,
    type: 'pledge',
    title: 'Pledge',
    aliases: [{ url: task.url, type: 'pledge', title: 'Task' }],
  })
  const { attachedCard } = await ask('ben', CreateCard, {
    input: {
      parentUrl: village.chapter.url,
      type: 'mobilization',
      mobilizationSettings: { efforts: [{ type: 'PLEDGE', url: pledge.url }] },
    },
  })
  expect(attachedCard!.mobilizationSettings!.efforts).toMatchObject([{ card: { url: pledge.url, aliases: [{ item: { title: 'Task' } }] } }])
  const visibleToCleo = async () =>
    Promise.all([attachedCard!, pledge, task].map(async ({ url }) => (await read('cleo', url!)).shortCode !== null))
  expect(await visibleToCleo()).toEqual([false, false, false])
  const open = (protectionLevel: 'public' | 'private') => ask('anna', UpdateCard, { cardID: attachedCard!._id, protectionLevel })
  await open('public')
  expect(await visibleToCleo()).toEqual([true, true, true])
  await open('private')
  expect(await visibleToCleo()).toEqual([false, false, false])
  await expect(ask('anna', MoveCard, { cardUrl: task.url!, newParentUrl: village.chapter.url })).rejects.toThrow('belongs to a post')
})

test('a public book on a private shelf is visible to everybody, but nothing else on the shelf', async () => {
  village = openTestGroup({ protectionLevel: 'private' })
  await ask('anna', UpdateCard, { cardID: village.book._id, protectionLevel: 'public' })
  const { booksFromShelf, shelf } = await ask('cleo', BooksFromShelf, { url: village.shelf.url })
  expect([shelf!.title, booksFromShelf]).toMatchObject(['Hikers', [{ title: 'Trails', children: [{ title: 'Valley' }] }]])
  expect(booksFromShelf).toHaveLength(1)
})

test('a book that was private for a while closes together with its group', async () => {
  const { group, shelf, book } = village
  const titles = async () => (await ask('cleo', BooksFromShelf, { url: shelf.url })).booksFromShelf!.map((each) => each?.title)
  for (const protectionLevel of ['private', 'public'] as const) await ask('anna', UpdateCard, { cardID: book._id, protectionLevel })
  expect(await titles()).toContain('Trails')
  groups.update(group._id, { settings: { protectionLevel: 'private' } })
  expect(await titles()).toEqual([])
})

test('an edit only changes the fields that were sent, and null clears a field', async () => {
  const { _id } = await post('ben', {
    title: 'Old',
    description: 'Kept',
    link: 'example.com:80/a',
    linkTitle: 'Link',
    mediaThumb: 'https://a.b/c.png',
  })
  const answers = (manager: 'library' | 'posting', value: string) => ({ manager, parentUrl: '', values: [{ id: 'q', values: [value] }] })
  await ask('ben', UpdateCard, { cardID: _id, customFields: [answers('library', 'a'), answers('posting', 'b')] })
  const { updateCard } = await ask('ben', UpdateCard, {
    cardID: _id,
    title: null,
    linkTitle: 'New',
    mediaIcon: '',
    customFields: answers('library', 'c') as never,
  })
  expect(updateCard).toMatchObject({
    title: null,
    description: 'Kept',
    links: { source: 'example.com:80/a', title: 'New' },
    media: { thumb: 'https://a.b/c.png' },
    customFields: [
      { manager: 'library', values: [{ id: 'q', values: ['c'] }] },
      { manager: 'posting', values: [{ id: 'q', values: ['b'] }] },
    ],
  })
})

test('a post that becomes a text loses its file', async () => {
  const { _id } = await post('ben', { type: 'document', link: '/files/salaries.pdf', mediaThumb: '/files/salaries.png' })
  const { updateCard } = await ask('ben', UpdateCard, { cardID: _id, type: 'text', link: '/files/salaries.pdf' })
  expect(updateCard).toMatchObject({ body: 'Hello', links: null, media: null })
})

test('all pictures of a post can be removed at once', async () => {
  const { _id } = await post('ben', { type: 'image', mediaThumb: '/images/a' })
  const { updateCard } = await ask('ben', UpdateCard, { cardID: _id, mediaThumb: null, aliases: [] })
  expect(updateCard).toMatchObject({ media: { thumb: null }, aliases: [] })
})

test("a story's removed picture isn't shown as its thumbnail any more", async () => {
  const pictures = ['/images/a', '/images/b'].map((url) => ({ url, type: 'alias_image' }))
  const { _id } = await post('ben', { type: 'story', mediaThumb: '/images/a', aliases: pictures })
  await ask('ben', UpdateCard, { cardID: _id, aliases: pictures.slice(1), before: { aliases: pictures } })
  expect(cards.get(_id)).toMatchObject({ media: { thumb: '/images/b' }, aliases: [{ url: '/images/b' }] })
})

test('a new book has a first chapter or those of its template, and subscribers of the shelf are notified', async () => {
  const parentUrl = village.shelf.url
  const updates = await collectEvents('ben', BookAdded, { url: parentUrl })
  const blank = (await ask('anna', AttachedBook, { parentUrl, title: 'Peaks' })).attachedBook!
  expect(blank.children).toMatchObject([{ title: 'Default' }])
  await ask('anna', UpdateCard, { cardID: village.book._id, isTemplate: true })
  const copy = (await ask('anna', AttachedBook, { parentUrl, title: '', templateUrl: village.book.url })).attachedBook!
  expect(copy).toMatchObject({
    title: 'Trails',
    children: [{ title: 'Valley', reference: { href: expect.stringMatching(`^/s/${parentUrl}/${copy.url}/`) } }],
  })
  await waitForEvents()
  expect(updates.map(({ bookAdded }) => bookAdded!.title)).toEqual(['Peaks', 'Trails'])
})

test('clicking the like button again takes the like back', async () => {
  const [{ _id }] = addPosts(village.chapter, 'post')
  const click = async (who: string, positive: boolean) =>
    (await ask(who, AddCardVote, { cardId: _id, type: 'SENTIMENT', positive })).addCardVote!
  await click('anna', true)
  expect(await click('ben', true)).toMatchObject({ ratings_sentiment_score: 2, loggedInUserVotes: { sentiment: true } })
  expect(await click('ben', true)).toMatchObject({ ratings_sentiment_score: 1, loggedInUserVotes: { sentiment: null } })
  expect(await click('ben', false)).toMatchObject({ ratings_sentiment_score: 0, loggedInUserVotes: { sentiment: false } })
})

test('the votes of a suspended account count again when it is reactivated', async () => {
  const [{ _id }] = addPosts(village.chapter, 'post')
  await ask('ben', AddCardVote, { cardId: _id, type: 'SENTIMENT', positive: false })
  await ask('sue', DeactivateAccount, { userId: 'ben' })
  expect(cards.get(_id)!.ratings_sentiment_score).toBe(0)
  await ask('sue', ReactivateAccount, { userId: 'ben' })
  expect(cards.get(_id)!.ratings_sentiment_score).toBe(-1)
})

test('one star moves a post down in the ranking, and five move it up', async () => {
  const [{ _id }] = addPosts(village.chapter, 'burnt cake')
  const rate = async (starCount: number) => (await ask('anna', AddCardVote, { cardId: _id, type: 'QUALITY', starCount })).addCardVote
  expect(await rate(1)).toMatchObject({ ratings_quality_score: 1, ratings_rank: -1 })
  expect(await rate(5)).toMatchObject({ ratings_quality_score: 5, ratings_rank: 1 })
})

test('in a channel with voting, only accounts with a confirmed email address, a phone number or a guardian can vote', async () => {
  const [{ _id }] = addPosts(village.chapter, 'post')
  const add = (name: string, more: object) => users.insert({ _id: name, type: 'normal', profile: {}, created: 0, ...more })
  add('dora', { isVerified: true })
  add('emil', { phone: '+31612345678' })
  add('finn', { type: 'child', guardian: 'dora' })
  cards.update(_id, { author: 'dora' })
  const vote = async (who: string) =>
    (await ask(who, AddCardVote, { cardId: _id, type: 'SENTIMENT', positive: true })).addCardVote!.ratings_sentiment_score
  expect(await vote('ben')).toBe(1)

  await ask('anna', UpdateCard, { cardID: village.chapter._id, voteTypes: ['SENTIMENT'] })
  await expect(vote('cleo')).rejects.toThrow('Please confirm your email address first.')
  for (const who of ['dora', 'emil', 'finn']) await vote(who)

  await ask('anna', UpdateCard, { cardID: village.chapter._id, voteTypes: [] })
  await post('anna', { type: 'votegallery', aliases: [{ url: village.chapter.url, type: 'chapter' }] })
  await expect(vote('cleo')).rejects.toThrow('Please confirm your email address first.')
  expect(cards.get(_id)!.ratings_sentiment_score).toBe(4)
})

test('members can suggest edits if their group allows it, except for cards with edit suggestions turned off', async () => {
  const { _id, url } = cards.get((await post('anna'))._id)!
  groups.update(village.group._id, { settings: { ...village.group.settings, canMembersSuggestEdits: true } })
  const suggest = (who: string) => ask(who, SubmitContentEditSuggestion, { cardId: url, text: 'Better' })
  await suggest('ben')
  await expect(suggest('cleo')).rejects.toThrow('turned off')
  expect([(await read('ben', url)).currentUserCanSuggestEdit, (await read('cleo', url)).currentUserCanSuggestEdit]).toEqual([true, false])
  await ask('anna', UpdateCard, { cardID: _id, canMembersSuggestEdits: false })
  await expect(suggest('ben')).rejects.toThrow('turned off')
})

test('the creator of a tag can change it as long as nobody else uses it', async () => {
  const tagId = (await ask('ben', CreateTag, { input: { label: 'Gardening' } })).createTag!._id
  const use = async (who: string) => ask(who, UpdateTagsOnCard, { cardUrl: (await post(who)).url!, tags: [tagId] })
  const rename = (who: string) =>
    ask(who, 'mutation ($input: UpdateTagInput) { updateTag(input: $input) { label } }', { input: { tagId, label: 'Thieves' } })
  await use('ben')
  await rename('ben')
  await use('anna')
  await expect(rename('ben')).rejects.toThrow('Others are using this tag')
  await expect(ask('ben', 'mutation ($tagId: String) { deleteTag(tagId: $tagId) }', { tagId })).rejects.toThrow('Others are using this tag')
  await rename('sue')

  const own = (await ask('ben', CreateTag, { input: { label: 'Kites' } })).createTag!._id
  await ask('anna', UpdateCard, { cardID: village.chapter._id, tagAggregation: [own] })
  await expect(ask('ben', 'mutation ($own: String) { deleteTag(tagId: $own) }', { own })).rejects.toThrow('Others are using this tag')
})

test('after a user has followed a card, the card offers the action "unfollow"', async () => {
  const [{ url }] = addPosts(village.chapter, 'post')
  expect((await ask('cleo', FollowCard, { url })).followCard!.cardActionsAllowed).toEqual(['unfollow'])
})

test('followers and mentioned people are notified of a new post, unless the channel turns that off', async () => {
  const { shelf, chapter } = village
  await ask('ben', FollowCard, { url: shelf.url })
  await ask('cleo', FollowCard, { url: chapter.url })
  const takeNotifications = () => {
    const sentences = notifications.list().map(({ user, messageDetails }) => `${user}: ${messageDetails.body}`)
    notifications.removeWhere({})
    return sentences.sort()
  }
  const rain = await post('anna', { title: 'Rain', body: 'Ask [@cleo](qv:userMention:cleo)' })
  expect(takeNotifications()).toEqual([
    'ben: **anna** posted **Rain** in **Valley** of **Hikers**.',
    'cleo: **anna** mentioned you in **Rain**.',
  ])
  await ask('anna', UpdateCard, { cardID: rain._id, body: 'Ask [@cleo](qv:userMention:cleo) or [@ben](qv:userMention:ben)' })
  expect(takeNotifications()).toEqual(['ben: **anna** mentioned you in **Rain**.'])
  await ask('anna', UpdateCard, { cardID: chapter._id, sendNotifications: false })
  await post('anna')
  expect(takeNotifications()).toEqual([])
})

test('hundreds of followers are all notified of a post', async () => {
  const many = Array.from({ length: 250 }, (_, index) => `reader-${index}`)
  for (const _id of many) {
    users.insert({ _id, type: 'normal', profile: { full_name: _id }, created: 0 })
    setMark('follow', _id, village.shelf._id)
  }
  await post('anna')
  await vi.waitFor(() => expect(notifications.count()).toBe(many.length))
})

test("cards that a group depends on can't be deleted, moved or archived", async () => {
  const book = cards.first({ subtype: 'CHANNELS' })!
  await expect(ask('anna', UpdateCard, { cardID: book._id, deleteCard: true })).rejects.toThrow('belongs to the group')
  const { canEditAllFields, featuresUserCanEdit } = (await read('anna', book.url)).updateFeatureConstraints!
  const open = featuresUserCanEdit!.filter((feature) => feature?.canUpdate).map((feature) => feature?.field)
  expect([canEditAllFields, open]).toEqual([false, expect.arrayContaining(['title', 'protectionLevel', 'filterTypes', 'action_tag'])])
  for (const closed of ['deleteCard', 'action_move', 'action_archive']) expect(open).not.toContain(closed)
  await ask('anna', UpdateCard, { cardID: village.book._id, deleteCard: true })
  expect([cards.get(book._id) !== undefined, cards.get(village.book._id)]).toEqual([true, undefined])
})

test.each([
  [['text', 'pledge'], 'PLEDGE', true],
  [['text', 'pledge'], 'POSTING', false],
  [['mobilize'], 'POSTING', true],
  [['mobilize'], 'PLEDGE', false],
  [[], 'PLEDGE', true],
] as const)("a channel for post types %j accepts a member's %s: %s", async (postTypes, type, isTaken) => {
  await ask('anna', UpdateCard, { cardID: village.chapter._id, postTypes: [...postTypes] })
  const input = { parentUrl: village.chapter.url, type: 'mobilization', mobilizationSettings: { efforts: [{ type, url: 'none' }] } }
  const creation = ask('ben', CreateCard, { input })
  await (isTaken ? expect(creation).resolves.toBeDefined() : expect(creation).rejects.toThrow("isn't allowed here"))
})

test("an update of a path keeps the settings that it doesn't contain, but replaces the whole list of stops", async () => {
  const road = (
    await ask('ben', CreateRainbowRoad, {
      input: { title: 'My Way', rainbowRoadSettings: { font: 'tamberly', questSettings: { creationsChannelUrl: village.chapter.url } } },
    })
  ).createRainbowRoad!
  expect(road).toMatchObject({ url: 'my-way', type: 'rainbow_road' })
  const change = async (input: object) =>
    (await ask('ben', UpdateRainbowRoad, { input: { cardID: road._id, ...input } })).updateRainbowRoad!
  const nodes = ['anna', village.group._id].map((url, index) => ({
    title: `Node ${index}`,
    alias: { url, type: ['alias_user', 'alias_group'][index] },
  }))
  await change({ nodes })
  await change({ rainbowRoadSettings: { header: { image: '/sky.png' } } })
  expect(await change({ rainbowRoadSettings: { header: { color: '#fff' } } })).toMatchObject({
    rainbowRoadSettings: {
      font: 'tamberly',
      header: { color: '#fff', image: '/sky.png' },
      questSettings: { creationsChannel: { title: 'Valley' } },
    },
    nodes: [{ alias: { user: { _id: 'anna' } } }, { alias: { group: { _id: village.group._id } } }],
  })
  expect((await change({ nodes: nodes.slice(1) })).aliases).toHaveLength(1)
})

test("the stops of a path don't tell the former names of their targets", async () => {
  const { _id: cardID } = (await ask('ben', CreateRainbowRoad, { input: { title: 'My Way' } })).createRainbowRoad!
  const nodes = [{ alias: { url: 'anna', type: 'alias_user', title: 'Former name' } }]
  const { updateRainbowRoad } = await ask('ben', UpdateRainbowRoad, { input: { cardID, nodes } })
  expect(JSON.stringify(updateRainbowRoad)).not.toContain('Former name')
})

test("a group's admins can edit the form of their group until the whole platform uses it", async () => {
  const formCardUrl = `group-formspec-${village.group._id}`
  await ask('sue', AttachedCard, { type: 'formspec', url: formCardUrl, body: '' })
  const change = (who: string) => ask(who, UpdateCard, { cardUrl: formCardUrl, formSpecificationSettings: { type: 'STANDARD' } })
  await change('anna')
  await expect(change('ben')).rejects.toThrow("can't change")
  await ask('sue', UpdatePlatform, { input: { platformSettings: { forms: [{ formCardUrl }] } } })
  await expect(change('anna')).rejects.toThrow("can't change")
})
