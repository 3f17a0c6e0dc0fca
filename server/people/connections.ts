import type { ConnectionAction, ConnectionStatus, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { hasMark, setMark } from '../card/marks'
import { ensure } from '../errors'
import { notify } from '../notification/notify'
import { areMutuallyHidden, canContact, guardianOf, type Viewer } from '../permissions'
import { isSuspended, pairId, type UserRecord } from '../store/records'
import { connections, type Status } from './connection'

const statusOf = (viewer: UserRecord, person: UserRecord): Status => connections.get(pairId(viewer._id, person._id))?.status

/** The status that each action requires, and the one that it leads to, both from the side of the person who acts. */
const TRANSITIONS: Record<ConnectionAction, { from: Status; to: Status }> = {
  requestConnection: { from: undefined, to: 'pending' },
  cancelRequestConnection: { from: 'pending', to: undefined },
  acceptConnection: { from: 'requested', to: 'connected' },
  rejectConnection: { from: 'requested', to: undefined },
  disconnect: { from: 'connected', to: undefined },
}

const statusForOther = { pending: 'requested', requested: 'pending', connected: 'connected' } as const

export function connectionStatus(viewer: Viewer, person: UserRecord): ConnectionStatus | null {
  if (!viewer) return null
  return viewer._id === person._id ? 'isLoggedInUser' : (statusOf(viewer, person) ?? 'disconnected')
}

export function socialActions(viewer: Viewer, person: UserRecord): SocialAction[] {
  if (!viewer || viewer._id === person._id || person.type === 'group' || areMutuallyHidden(viewer, person)) return []
  const status = statusOf(viewer, person)
  const possible = (Object.keys(TRANSITIONS) as ConnectionAction[]).filter((action) => TRANSITIONS[action].from === status)
  const follows = hasMark('follow', viewer, person._id)
  if (canContact(viewer, person) && !isSuspended(person)) return [...possible, follows ? 'unfollow' : 'follow', 'message']
  // People who can't be contacted any more can still be disconnected.
  const endingActions: SocialAction[] = possible.filter((action) => !TRANSITIONS[action].to)
  return follows ? [...endingActions, 'unfollow'] : endingActions
}

function setStatus(user: string, other: string, status: Status) {
  const _id = pairId(user, other)
  connections.remove(_id)
  if (status) connections.insert({ _id, user, other, status })
}

function connect(one: string, other: string, status: Status) {
  setStatus(one, other, status)
  setStatus(other, one, status && statusForOther[status])
}

export function updateConnection(user: UserRecord, person: UserRecord, action: ConnectionAction) {
  ensure(!areMutuallyHidden(user, person), "You can't contact this person.")
  ensure(socialActions(user, person).includes(action), "This isn't possible any more. Please reload the page.")
  connect(user._id, person._id, TRANSITIONS[action].to)
  if (action === 'requestConnection' || action === 'acceptConnection') notify(action, [person._id], { actor: user })
}

/** Blocks a person. The two are no longer connected, and no longer follow each other. */
export function block(user: UserRecord, person: UserRecord) {
  ensure(guardianOf(user) !== person._id, "You can report people who look after you, but you can't block them.")
  setMark('block', user._id, person._id)
  connect(user._id, person._id, undefined)
  setMark('follow', user._id, person._id, false)
  setMark('follow', person._id, user._id, false)
}
