import type { Resolvers } from '../api/context'
import { type Events, listen, publish } from '../api/events'
import { visibleCommenter } from '../card/author'
import { findCard, redactCard } from '../card/card'
import { ensure } from '../errors'
import { previewOf } from '../input/plainText'
import { rateLimits } from '../limits/rateLimits'
import { followersOf } from '../notification/audience'
import { notify } from '../notification/notify'
import {
  canEditCard,
  canReplyTo,
  canViewCard,
  canViewComment,
  ensureCanRespond,
  isCardAdmin,
  isContentHidden,
  personAccess,
  type Viewer,
} from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { type CardRecord, cards, type UserRecord, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { type CommentRecord, comments, countVisibleComments, removeComment, updateCommentCount } from './commentRecords'
import { mentionsIn } from './mentions'

const pageBelow = (viewer: Viewer, where: { stream?: string; parentId: string | null }, cursor?: string | null) =>
  comments.page({ where, order: '-publish', cursor, filter: (comment) => canViewComment(viewer, comment) })

const canRemove = (viewer: Viewer, { creator, stream }: CommentRecord) => {
  const card = cards.get(stream)
  return viewer !== undefined && card !== undefined && (creator === viewer._id || canEditCard(viewer, card))
}

const notifyRecipient = defineJob('comment', ({ commentId }: { commentId: string }, id) => {
  const comment = comments.get(commentId)
  const [person, card] = [users.get(id), cards.get(comment?.stream)]
  if (comment && card && person && id !== comment.creator && canViewCard(person, card))
    notify('CREATE', [id], { actor: visibleCommenter(comment), card, comment, preview: previewOf(comment.body) })
})

/** Notifies the card's author, the person replied to, mentioned people and the card's followers. */
function notifyAboutComment(comment: CommentRecord, card: CardRecord, author: UserRecord) {
  const repliedTo = comments.get(comment.parentId)?.creator
  // As in posts, a mention doesn't reach people from whom its author is hidden, even if it is anonymous. If they follow the post or were
  // replied to, they are notified with or without a mention: otherwise they could find out who wrote the post.
  const mentioned = users.getAll(mentionsIn(comment.body ?? '')).filter((person) => !isContentHidden(person, author))
  const recipients = new Set([card.author, repliedTo, ...mentioned.map(({ _id }) => _id), ...followersOf(card._id)])
  notifyRecipient(
    { commentId: comment._id },
    [...recipients].filter((id) => id != null),
  )
}

/** The authors of the card and of all comments above a reply. */
function participantsAbove(card: CardRecord, parentId: string | null | undefined): UserRecord[] {
  const people = [card.author]
  for (let above = comments.get(parentId); above; above = comments.get(above.parentId)) people.push(above.creator)
  return users.getAll(people)
}

const isSubscribed = (viewer: Viewer, urls: string[], cardId: string) => {
  const card = cards.get(cardId)
  return card !== undefined && (urls.includes(card.url) || urls.includes(card._id)) && canViewCard(viewer, card)
}

const canViewById = (viewer: Viewer, id: string) => {
  const comment = comments.get(id)
  return comment !== undefined && canViewComment(viewer, comment)
}

export const commentResolvers: Resolvers = {
  Query: {
    comment(_, { _id }, { viewer }) {
      const comment = comments.get(_id)
      return comment && canViewComment(viewer, comment) ? comment : null
    },
    commentsForCard(_, { url, cursor }, { viewer }) {
      const card = findCard(url)
      return card && canViewCard(viewer, card) ? pageBelow(viewer, { stream: card._id, parentId: null }, cursor) : null
    },
  },

  Mutation: {
    addComment(_, { input: { streamId, body, parentId } }, { user }) {
      const card = findCard(streamId)
      ensure(card && canViewCard(user, card), 'This post no longer exists, or you have no access to it.')
      ensure(body.trim(), 'The comment is empty.')
      ensureCanRespond(user, card)
      ensure(!parentId || comments.get(parentId)?.stream === card._id, 'The comment you are replying to has been deleted.')
      ensure(
        participantsAbove(card, parentId).every((person) => canReplyTo(user, person, card)),
        "Only this hero's family and connections can reply.",
      )
      rateLimits.comments.consumeFor(user, 1, isCardAdmin(user, card))
      const comment = comments.insert({ stream: card._id, parentId: parentId ?? null, creator: user._id, body, publish: timestamp() })
      updateCommentCount(card._id)
      publish('commentAdded', { commentId: comment._id, cardId: card._id })
      notifyAboutComment(comment, card, user)
      return comment
    },
    deleteComment(_, { input: { _id } }, { user }) {
      const comment = comments.get(_id)
      ensure(comment, 'This comment has already been deleted.')
      ensure(canRemove(user, comment), 'Only the author of a comment, or an administrator of the post, can delete it.')
      removeComment(comment)
      publish('commentDeleted', { commentId: _id, parentId: comment.parentId, cardId: comment.stream })
      return comment
    },
  },

  Subscription: {
    commentAdded: {
      subscribe: (_, { urls }, context) =>
        listen(
          'commentAdded',
          ({ cardId, commentId }) => isSubscribed(context.viewer, urls, cardId) && canViewById(context.viewer, commentId),
        ),
      resolve: ({ commentId }: Events['commentAdded']) => comments.get(commentId),
    },
    commentDeleted: {
      subscribe: (_, { urls }, context) => listen('commentDeleted', ({ cardId }) => isSubscribed(context.viewer, urls, cardId)),
      // The comment was deleted, but clients only need its id to remove it from lists.
      resolve: ({ commentId, parentId, cardId }: Events['commentDeleted']) => ({ _id: commentId, parentId, stream: cardId }),
    },
  },

  Comment: {
    stream: ({ stream }, _, { viewer }) => redactCard(viewer, cards.get(stream)),
    creator: visibleCommenter,
    isAnonymous: (comment) => users.get(comment.creator) !== undefined && !visibleCommenter(comment),
    bodyPreview: ({ body }) => previewOf(body),
    loggedInUserCanEdit: (comment, _, { viewer }) => canRemove(viewer, comment),
    childCount: ({ _id }, _, { viewer }) => countVisibleComments(viewer, { parentId: _id }),
    children: ({ _id }, { cursor }, { viewer }) => pageBelow(viewer, { parentId: _id }, cursor),
    streamFollowerIds: ({ stream }, _, { viewer }) =>
      users
        .getAll(followersOf(stream))
        .filter((person) => personAccess(viewer, person) === 'full')
        .map(({ _id }) => _id),
  },
}
