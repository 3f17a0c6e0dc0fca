import { brakes } from '../brake'
import { commenterOf } from '../card/author'
import { cardFor, findCard } from '../card/card'
import type { Resolvers } from '../context'
import { forMany } from '../errands'
import { type Events, listen, publish } from '../events'
import { followersOf } from '../notification/audience'
import { notify } from '../notification/notify'
import { previewOf } from '../plainText'
import { type CardRecord, cards, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { editsCard, groupOfCard, isRemovedFrom, looksAfter, mayAnswer, personSight, seesCard, seesComment, type Viewer } from '../rights'
import { moment } from '../store/moment'
import { type CommentRecord, comments, countComments, readComments, removeComment } from './comment'
import { mentionsIn } from './mentions'

const pageBelow = (viewer: Viewer, where: { stream?: string; parentId: string | null }, cursor?: string | null) =>
  comments.page({ where, order: '-publish', cursor, keep: (comment) => seesComment(viewer, comment) })

const canRemove = (viewer: Viewer, { creator, stream }: CommentRecord) => {
  const card = cards.get(stream)
  return viewer !== undefined && card !== undefined && (creator === viewer._id || editsCard(viewer, card))
}

const tellOfComment = forMany('comment', ({ commentId }: { commentId: string }, id) => {
  const comment = comments.get(commentId)
  const [person, card] = [users.get(id), cards.get(comment?.stream)]
  if (comment && card && person && id !== comment.creator && seesCard(person, card))
    notify('CREATE', [id], { actor: commenterOf(comment), card, comment, preview: previewOf(comment.body) })
})

/** The author of the card, who is answered, who is mentioned, and who follows it. */
function tellOthers(comment: CommentRecord, card: CardRecord) {
  const answered = comments.get(comment.parentId)?.creator
  const concerned = new Set([card.author, answered, ...mentionsIn(comment.body ?? ''), ...followersOf(card._id)])
  tellOfComment(
    { commentId: comment._id },
    [...concerned].filter((id) => id != null),
  )
}

/** The author of the card, and everybody in the exchange that a comment goes on with. */
function addressed(card: CardRecord, parentId: string | null | undefined): UserRecord[] {
  const people = [card.author]
  for (let above = comments.get(parentId); above; above = comments.get(above.parentId)) people.push(above.creator)
  return users.getAll(people)
}

const watches = (viewer: Viewer, urls: string[], cardId: string) => {
  const card = cards.get(cardId)
  return card !== undefined && (urls.includes(card.url) || urls.includes(card._id)) && seesCard(viewer, card)
}

const hears = (viewer: Viewer, id: string) => {
  const comment = comments.get(id)
  return comment !== undefined && seesComment(viewer, comment)
}

export const commentResolvers: Resolvers = {
  Query: {
    comment(_, { _id }, { viewer }) {
      const comment = comments.get(_id)
      return comment && seesComment(viewer, comment) ? comment : null
    },
    commentsForCard(_, { url, cursor }, { viewer }) {
      const card = findCard(url)
      return card && seesCard(viewer, card) ? pageBelow(viewer, { stream: card._id, parentId: null }, cursor) : null
    },
  },

  Mutation: {
    addComment(_, { input: { streamId, body, parentId } }, { user }) {
      const card = findCard(streamId)
      demand(card && seesCard(user, card), 'This post no longer exists, or you have no access to it.')
      demand(body.trim(), 'The comment is empty.')
      const group = groupOfCard(card)
      demand(!group || !isRemovedFrom(user, group), 'An administrator has removed you from this group. To comment, ask to join again.')
      demand(!parentId || comments.get(parentId)?.stream === card._id, 'The comment that you answer is gone.')
      demand(
        addressed(card, parentId).every((person) => mayAnswer(user, person, card)),
        'Only the family of this hero, and people it knows, can answer it.',
      )
      brakes.comments.takeFor(user, 1, looksAfter(user, card))
      const comment = comments.insert({ stream: card._id, parentId: parentId ?? null, creator: user._id, body, publish: moment() })
      countComments(card._id)
      publish('commentAdded', { commentId: comment._id, cardId: card._id })
      tellOthers(comment, card)
      return comment
    },
    deleteComment(_, { input: { _id } }, { user }) {
      const comment = comments.get(_id)
      demand(comment, 'The comment is gone already.')
      demand(canRemove(user, comment), 'Only the author of a comment, or whoever looks after the post, can delete it.')
      removeComment(comment)
      publish('commentDeleted', { commentId: _id, parentId: comment.parentId, cardId: comment.stream })
      return comment
    },
  },

  Subscription: {
    commentAdded: {
      subscribe: (_, { urls }, context) =>
        listen('commentAdded', ({ cardId, commentId }) => watches(context.viewer, urls, cardId) && hears(context.viewer, commentId)),
      resolve: ({ commentId }: Events['commentAdded']) => comments.get(commentId),
    },
    commentDeleted: {
      subscribe: (_, { urls }, context) => listen('commentDeleted', ({ cardId }) => watches(context.viewer, urls, cardId)),
      // Enough to take it out of the lists; its words are gone.
      resolve: ({ commentId, parentId, cardId }: Events['commentDeleted']) => ({ _id: commentId, parentId, stream: cardId }),
    },
  },

  Comment: {
    stream: ({ stream }, _, { viewer }) => cardFor(viewer, cards.get(stream)),
    creator: commenterOf,
    isAnonymous: (comment) => users.get(comment.creator) !== undefined && !commenterOf(comment),
    bodyPreview: ({ body }) => previewOf(body),
    loggedInUserCanEdit: (comment, _, { viewer }) => canRemove(viewer, comment),
    childCount: ({ _id }, _, { viewer }) => readComments(viewer, { parentId: _id }),
    children: ({ _id }, { cursor }, { viewer }) => pageBelow(viewer, { parentId: _id }, cursor),
    streamFollowerIds: ({ stream }, _, { viewer }) =>
      users
        .getAll(followersOf(stream))
        .filter((person) => personSight(viewer, person) === 'whole')
        .map(({ _id }) => _id),
  },
}
