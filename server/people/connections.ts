import type { ConnectionAction, ConnectionStatus, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { mark, marked } from '../card/marks'
import { notify } from '../notification/notify'
import { isShut, pair, type UserRecord } from '../records'
import { demand } from '../refusal'
import { areApart, reaches, type Viewer } from '../rights'
import { connections, type Status } from './connection'

const statusOf = (viewer: UserRecord, person: UserRecord): Status => connections.get(pair(viewer._id, person._id))?.status

/** When each action is allowed, and what it makes of the connection for the one who acts. */
const steps: Record<ConnectionAction, { from: Status; to: Status }> = {
  requestConnection: { from: undefined, to: 'pending' },
  cancelRequestConnection: { from: 'pending', to: undefined },
  acceptConnection: { from: 'requested', to: 'connected' },
  rejectConnection: { from: 'requested', to: undefined },
  disconnect: { from: 'connected', to: undefined },
}

const seenByOther = { pending: 'requested', requested: 'pending', connected: 'connected' } as const

export function connectionStatus(viewer: Viewer, person: UserRecord): ConnectionStatus | null {
  if (!viewer) return null
  return viewer._id === person._id ? 'isLoggedInUser' : (statusOf(viewer, person) ?? 'disconnected')
}

export function socialActions(viewer: Viewer, person: UserRecord): SocialAction[] {
  if (!viewer || viewer._id === person._id || person.type === 'group' || areApart(viewer, person)) return []
  const status = statusOf(viewer, person)
  const possible = (Object.keys(steps) as ConnectionAction[]).filter((action) => steps[action].from === status)
  const follows = marked('follow', viewer, person._id)
  if (reaches(viewer, person) && !isShut(person)) return [...possible, follows ? 'unfollow' : 'follow', 'message']
  // Whom nobody can reach any more one can still step back from.
  const retreats: SocialAction[] = possible.filter((action) => !steps[action].to)
  return follows ? [...retreats, 'unfollow'] : retreats
}

function setStatus(user: string, other: string, status: Status) {
  const _id = pair(user, other)
  connections.remove(_id)
  if (status) connections.insert({ _id, user, other, status })
}

function connect(one: string, other: string, status: Status) {
  setStatus(one, other, status)
  setStatus(other, one, status && seenByOther[status])
}

export function updateConnection(user: UserRecord, person: UserRecord, action: ConnectionAction) {
  demand(!areApart(user, person), "This person can't be reached.")
  demand(socialActions(user, person).includes(action), "This isn't possible any more. Please reload the page.")
  connect(user._id, person._id, steps[action].to)
  if (action === 'requestConnection' || action === 'acceptConnection') notify(action, [person._id], { actor: user })
}

/** Whom somebody blocks is no longer connected with him, and neither follows the other. */
export function block(user: UserRecord, person: UserRecord) {
  demand(user.guardian !== person._id, 'You can report who looks after you, but not block.')
  mark('block', user._id, person._id)
  connect(user._id, person._id, undefined)
  mark('follow', user._id, person._id, false)
  mark('follow', person._id, user._id, false)
}
