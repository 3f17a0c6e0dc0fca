import type { Collection as Kind } from 'qv-core/graphql/generated/schemaTypes'
import { comments } from '../conversation/commentRecords'
import { messages } from '../conversation/threadRecords'
import { canFindGroup, canLookUp, canReadMessage, canViewCard, canViewComment, isParticipant, type Viewer } from '../permissions'
import { cards, groups, users } from '../store/records'

/** Any record that a search, report or workflow can refer to, if the viewer may see it. */
export function findEntity(viewer: Viewer, kind: Kind, id: string) {
  switch (kind) {
    case 'CONTENT_CARD': {
      const card = cards.get(id)
      return card && canViewCard(viewer, card) ? { __typename: 'ContentCard', ...card } : null
    }
    case 'USER': {
      const user = users.get(id)
      return user && canLookUp(viewer, user) ? { __typename: 'User', ...user } : null
    }
    case 'GROUP': {
      const group = groups.get(id)
      return group && canFindGroup(viewer, group) ? { __typename: 'Group', ...group } : null
    }
    case 'COMMENT': {
      const comment = comments.get(id)
      return comment && canViewComment(viewer, comment) ? { __typename: 'Comment', ...comment } : null
    }
    case 'MESSAGE': {
      const message = messages.get(id)
      return message && isParticipant(viewer, message.thread) && canReadMessage(viewer, message)
        ? { __typename: 'Message', ...message }
        : null
    }
    default:
      return null
  }
}
