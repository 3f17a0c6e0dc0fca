import { InMemoryCache } from '@apollo/client'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { GetCommentsForCard, GetCommentThread } from 'qv-core/graphql/comment/generated/queries'
import { GroupDashboard } from 'qv-core/graphql/user/generated/queries'
import { describe, expect, it } from 'vitest'
import { addCardToGroupDashboardCache, addCommentToCache, removeCommentFromCache } from './cacheUpdates'
import { POSSIBLE_TYPES } from './possibleTypes'
import { complete, type Value } from './testing'
import { dataIdFromObject, TYPE_POLICIES } from './typePolicies'

const newCache = () => new InMemoryCache({ possibleTypes: POSSIBLE_TYPES, typePolicies: TYPE_POLICIES, dataIdFromObject })

describe('adding a post to the cache', () => {
  const page = (...ids: string[]) => ({
    __typename: 'PaginatedCards',
    hasMore: false,
    results: ids.map((_id) => ({ __typename: 'ContentCard', _id })),
  })
  const variables = { _id: 'group' }

  it('puts it first on the dashboard it was posted to', () => {
    const cache = newCache()
    const group = { __typename: 'Group', _id: 'group', membersDashboard: page('a'), publicDashboard: page('b') }
    const data = complete(GroupDashboard, { groupById: group })
    cache.writeQuery({ query: GroupDashboard, variables, data: data as never })
    const post = { __typename: 'ContentCard', _id: 'new' } as const
    cache.writeQuery({ query: SingleCardByURL, variables: { url: 'new' }, data: complete(SingleCardByURL, { cardByUrl: post }) as never })
    addCardToGroupDashboardCache(cache, post, { groupId: 'group', subtype: 'PUBLIC_DASHBOARD' })

    const after = cache.readQuery({ query: GroupDashboard, variables })?.groupById
    expect(after?.publicDashboard?.results?.map(({ _id }) => _id)).toEqual(['new', 'b'])
    expect(after?.membersDashboard?.results?.map(({ _id }) => _id)).toEqual(['a'])
  })

  it('changes nothing when the dashboard is not in the cache', () => {
    const cache = newCache()
    addCardToGroupDashboardCache(cache, { __typename: 'ContentCard', _id: 'new' }, { groupId: 'group', subtype: 'DASHBOARD' })
    expect(cache.extract()).toEqual({})
  })
})

describe('updating cached comments', () => {
  const comment = (_id: string, parentId?: string, replies: Value[] = []) => ({
    __typename: 'Comment',
    _id,
    parentId,
    children: { __typename: 'PaginatedComments', hasMore: false, results: replies },
  })
  /** Stores a comment with its replies, as every query and subscription does, and then adds it to its list. */
  function deliver(cache: InMemoryCache, one: ReturnType<typeof comment>) {
    cache.writeQuery({ query: GetCommentThread, variables: { _id: one._id }, data: complete(GetCommentThread, { comment: one }) as never })
    addCommentToCache(cache, one as never, card)
  }
  const card = { cardUrl: 'card' }

  /** Opens a card with the comment "a", its reply "x", and the comment "b". */
  function open({ thread = false } = {}) {
    const cache = newCache()
    const a = comment('a', undefined, [comment('x', 'a')])
    const page = { __typename: 'PaginatedComments', hasMore: false, results: [a, comment('b')] }
    cache.writeQuery({
      query: GetCommentsForCard,
      variables: { url: 'card' },
      data: complete(GetCommentsForCard, { commentsForCard: page }) as never,
    })
    if (thread)
      cache.writeQuery({ query: GetCommentThread, variables: { _id: 'a' }, data: complete(GetCommentThread, { comment: a }) as never })
    const shown = () =>
      cache
        .readQuery({ query: GetCommentsForCard, variables: { url: 'card' } })
        ?.commentsForCard?.results?.map(({ _id, children }) => [_id, ...(children?.results ?? []).map((reply) => reply._id)].join('-'))
        .join(' ')
    return { cache, shown }
  }

  it.each([
    ['a new comment comes first', [comment('new')], 'new a-x b'],
    ['a comment delivered twice is listed once', [comment('new'), comment('b'), comment('new')], 'new b a-x'],
    ['a comment keeps its position when it is delivered again', [comment('a', undefined, [comment('x', 'a')])], 'a-x b'],
    ['a new reply comes first below its parent', [comment('new', 'a')], 'a-new-x b'],
    ["a reply to a comment that isn't listed changes nothing", [comment('new', 'elsewhere')], 'a-x b'],
  ])('%s', (_title, comments, expected) => {
    for (const thread of [false, true]) {
      const { cache, shown } = open({ thread })
      for (const one of comments) deliver(cache, one)
      expect(shown()).toBe(expected)
    }
  })

  it('comments are listed newest first, in whatever order they arrive', () => {
    const { cache, shown } = open()
    const at = (_id: string, publish: string) => ({ ...comment(_id), publish })
    for (const one of [at('late', '2999-01-01T00:00:00.002Z'), at('early', '2999-01-01T00:00:00.001Z')]) deliver(cache, one)
    expect(shown()).toBe('late early a-x b')
  })

  it.each([
    ['b', null, 'a-x'],
    ['x', 'a', 'a b'],
  ])('removes comment %s from its list', (_id, parentId, expected) => {
    const { cache, shown } = open({ thread: true })
    removeCommentFromCache(cache, { __typename: 'Comment', _id, parentId }, card)
    expect(shown()).toBe(expected)
  })
})
