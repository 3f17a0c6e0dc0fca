import type { ApolloCache } from '@apollo/client'
import type { CommentFragment } from 'qv-core/graphql/comment/generated/fragments'
import { prependReference, referenceTo, updateCachedList, withoutReference } from './listUpdates'

// Adds a new post or comment to its cached list, so that the list needn't be refetched. The record itself is already in the cache.

export function addCardToGroupDashboardCache(
  cache: ApolloCache,
  card: { __typename: 'ContentCard'; _id: string },
  { groupId, subtype }: { groupId: string; subtype: string },
) {
  const dashboard = {
    of: referenceTo(cache, { __typename: 'Group', _id: groupId }),
    field: 'dashboard',
    key: { sortType: 'ordered', subtype },
  }
  updateCachedList(cache, { ...dashboard, list: 'results' }, (cards) => prependReference(cards, referenceTo(cache, card)))
}

type Listed = Pick<CommentFragment, '__typename' | '_id' | 'parentId'>

/** A comment is listed under its card, a reply under its parent comment. */
const listOf = (cache: ApolloCache, { parentId }: Listed, cardUrl: string) => ({
  ...(parentId
    ? { of: referenceTo(cache, { __typename: 'Comment', _id: parentId }), field: 'children' }
    : { field: 'commentsForCard', key: { url: cardUrl } }),
  list: 'results',
})

/** Sorted newest first, as on the server, because comments may arrive late. */
export const addCommentToCache = (cache: ApolloCache, comment: Listed, { cardUrl }: { cardUrl: string }) =>
  updateCachedList(cache, listOf(cache, comment, cardUrl), (comments, readField) => {
    const writtenAt = (each: (typeof comments)[number]) => Date.parse(readField<string>('publish', each) ?? '')
    return [...prependReference(comments, referenceTo(cache, comment))].sort((one, other) => writtenAt(other) - writtenAt(one) || 0)
  })

export const removeCommentFromCache = (cache: ApolloCache, comment: Listed, { cardUrl }: { cardUrl: string }) =>
  updateCachedList(cache, listOf(cache, comment, cardUrl), (comments) => withoutReference(comments, referenceTo(cache, comment)))
