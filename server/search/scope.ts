import type { SearchInput } from 'qv-core/graphql/generated/schemaTypes'
import { findCard } from '../card/card'
import { comments } from '../conversation/commentRecords'
import { participants, threads } from '../conversation/threadRecords'
import { canViewCard, canViewMembers, cardPath, groupAccess, groupsAbove, type Viewer } from '../permissions'
import { cards, type GroupRecord, groups, memberships, pairId } from '../store/records'
import type { Kind } from './searchIndex'

/** Where to search. The index filters by `containers`; `includes` checks conditions that aren't in the index. */
export interface Scope {
  containers?: string[]
  includes?: (id: string) => boolean
}

const NOWHERE: Scope = { containers: [] }

function withinGroup(viewer: Viewer, group: GroupRecord, kind: Kind): Scope {
  if (groupAccess(viewer, group) !== 'full') return NOWHERE
  if (kind === 'USER' && !canViewMembers(viewer, group)) return NOWHERE
  if (kind === 'USER') return { includes: (id) => ['admin', 'member'].includes(memberships.get(pairId(group._id, id))?.standing ?? '') }
  if (kind === 'GROUP') return { includes: (id) => groupsAbove(groups.get(id)!).some(({ _id }) => _id === group._id) }
  return { containers: [group._id, ...cards.list({ group: group._id }).map(({ _id }) => _id)] }
}

function withinCard(viewer: Viewer, url: string, kind: Kind): Scope {
  const container = findCard(url)
  if (!container || !canViewCard(viewer, container) || kind === 'USER' || kind === 'GROUP' || kind === 'MESSAGE') return NOWHERE
  return {
    containers: container.shelf ? [container.shelf] : undefined,
    includes: (id) => {
      const card = cards.get(kind === 'COMMENT' ? comments.get(id)?.stream : id)
      const path = card ? cardPath(card) : []
      return path.slice(kind === 'COMMENT' ? 0 : 1).some(({ _id }) => _id === container._id)
    },
  }
}

/** Messages are only found in the viewer's own conversations. Within a group, only its conversations are searched. */
function ownThreads(viewer: Viewer, group?: GroupRecord): Scope {
  const threadIds = viewer ? participants.list({ user: viewer._id }).map(({ thread }) => thread) : []
  return { containers: group ? threadIds.filter((thread) => threads.get(thread)?.group === group._id) : threadIds }
}

/** The scopes of a search. Without any, it covers everything. */
export function scopesFor(viewer: Viewer, kind: Kind, sent: SearchInput['scopes']): Scope[] {
  const scopes = (sent ?? []).flatMap((scope): Scope | Scope[] => {
    const group = groups.get(scope?.groupId)
    if (scope?.groupId) return group ? (kind === 'MESSAGE' ? ownThreads(viewer, group) : withinGroup(viewer, group, kind)) : NOWHERE
    return scope?.cardUrl ? withinCard(viewer, scope.cardUrl, kind) : []
  })
  if (scopes.length > 0) return scopes
  return [kind === 'MESSAGE' ? ownThreads(viewer) : {}]
}
