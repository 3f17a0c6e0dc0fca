import type { Collection as Kind } from 'qv-core/graphql/generated/schemaTypes'
import { comments } from './conversation/comment'
import { messages } from './conversation/thread'
import { cards, groups, users } from './records'
import { findsGroup, hears, looksUp, seesCard, seesComment, takesPart, type Viewer } from './rights'

/** Any record that a search, a report or a workflow can be about, if the viewer may see it. */
export function entityFor(viewer: Viewer, kind: Kind, id: string) {
  switch (kind) {
    case 'CONTENT_CARD': {
      const card = cards.get(id)
      return card && seesCard(viewer, card) ? { __typename: 'ContentCard', ...card } : null
    }
    case 'USER': {
      const user = users.get(id)
      return user && looksUp(viewer, user) ? { __typename: 'User', ...user } : null
    }
    case 'GROUP': {
      const group = groups.get(id)
      return group && findsGroup(viewer, group) ? { __typename: 'Group', ...group } : null
    }
    case 'COMMENT': {
      const comment = comments.get(id)
      return comment && seesComment(viewer, comment) ? { __typename: 'Comment', ...comment } : null
    }
    case 'MESSAGE': {
      const message = messages.get(id)
      return message && takesPart(viewer, message.thread) && hears(viewer, message) ? { __typename: 'Message', ...message } : null
    }
    default:
      return null
  }
}
