import type { ApolloCache } from '@apollo/client'
import type { CommentFragment } from 'qv-core/graphql/comment/generated/fragments'
import { GetCommentsForCard, type GetCommentsForCardQuery, GetCommentThread } from 'qv-core/graphql/comment/generated/queries'
import { GroupDashboard, type GroupDashboardQuery } from 'qv-core/graphql/user/generated/queries'
import { logger } from 'qv-core/services/logger'
import { dropById, putFirst } from './listUpdates'

// Shows a new post or comment at once, without loading its list again. A list that isn't cached needs no change.

const log = logger('cacheUpdates')

type DashboardPage = NonNullable<NonNullable<GroupDashboardQuery['groupById']>['membersDashboard']>
type DashboardCard = NonNullable<DashboardPage['results']>[number]

const DASHBOARDS = { DASHBOARD: 'membersDashboard', PUBLIC_DASHBOARD: 'publicDashboard' } as const

export function addCardToGroupDashboardCache(
  cache: ApolloCache,
  card: DashboardCard,
  { groupId, subtype }: { groupId: string; subtype: string },
) {
  const name = DASHBOARDS[subtype as keyof typeof DASHBOARDS]
  if (!name) return
  try {
    cache.updateQuery({ query: GroupDashboard, variables: { _id: groupId } }, (data) => {
      const group = data?.groupById
      const page = group?.[name]
      return page && { ...data, groupById: { ...group, [name]: { ...page, results: putFirst(page.results, card) } } }
    })
  } catch (error) {
    log.error('get group dashboard cache not in use.', error)
  }
}

type ListedComment = NonNullable<NonNullable<GetCommentsForCardQuery['commentsForCard']>['results']>[number]
type Replies = NonNullable<ListedComment['children']>

const NO_REPLIES: Replies = { __typename: 'PaginatedComments', hasMore: false, cursor: null, type: null, results: [] }

type ChangeReplies = (replies: Replies['results']) => CommentFragment[]

/** Changes the replies in the thread of their own, when somebody has opened it. */
function updateThread(cache: ApolloCache, parentId: string, change: ChangeReplies) {
  try {
    cache.updateQuery({ query: GetCommentThread, variables: { _id: parentId } }, (data) => {
      const children = data?.comment?.children
      return children && { comment: { ...data.comment!, children: { ...children, results: change(children.results) } } }
    })
  } catch (error) {
    log.error(error)
  }
}

function updateCardComments(cache: ApolloCache, cardUrl: string, change: (comments: ListedComment[]) => ListedComment[]) {
  cache.updateQuery({ query: GetCommentsForCard, variables: { url: cardUrl } }, (data) => {
    const page = data?.commentsForCard
    return page && { commentsForCard: { ...page, results: change(page.results ?? []) } }
  })
}

const changeRepliesOf = (parentId: string, change: ChangeReplies) => (comments: ListedComment[]) =>
  comments.map((comment) => {
    if (comment._id !== parentId) return comment
    const children = comment.children ?? NO_REPLIES
    return { ...comment, children: { ...children, results: change(children.results) } }
  })

/** However late a comment is delivered, it stands where everybody has it: the newest first. */
const putInPlace = <Listed extends CommentFragment>(comments: readonly Listed[] | null | undefined, comment: Listed) =>
  putFirst(comments, comment).sort((one, other) => Date.parse(other.publish ?? '') - Date.parse(one.publish ?? '') || 0)

export function addCommentToCache(cache: ApolloCache, comment: CommentFragment, { cardUrl }: { cardUrl: string }) {
  const { parentId } = comment
  if (!parentId)
    return updateCardComments(cache, cardUrl, (comments) => {
      const known = comments.find(({ _id }) => _id === comment._id)
      return putInPlace(comments, { children: known?.children ?? NO_REPLIES, ...comment })
    })
  const add: ChangeReplies = (replies) => putInPlace(replies, comment)
  updateThread(cache, parentId, add)
  updateCardComments(cache, cardUrl, changeRepliesOf(parentId, add))
}

export function removeCommentFromCache(
  cache: ApolloCache,
  { _id, parentId }: Pick<CommentFragment, '_id' | 'parentId'>,
  { cardUrl }: { cardUrl: string },
) {
  if (!parentId) return updateCardComments(cache, cardUrl, (comments) => dropById(comments, _id))
  const drop: ChangeReplies = (replies) => dropById(replies, _id)
  updateThread(cache, parentId, drop)
  updateCardComments(cache, cardUrl, changeRepliesOf(parentId, drop))
}
