import type { Viewer } from '../permissions'
import { Collection, type Stored } from '../store/collection'

/**
 * What a person did with a record and can undo, such as bookmarking it. There are three exceptions: `putOut` is set by the person who removes
 * `user` from a group or conversation, `wasAdmin` stays on the groups of which `user` was an admin, and `suspended` is on the groups whose
 * invite code a suspended member knows.
 */
export type MarkKind =
  'read' | 'bookmark' | 'follow' | 'flag' | 'block' | 'leave' | 'putOut' | 'suspended' | 'wasAdmin' | 'request' | 'pledge'

interface Mark extends Stored {
  kind: MarkKind
  user: string
  target: string
  at: number
  /** The user who has set a `putOut` mark. Only stored for conversations. */
  by?: string
  /** The confirmed address of a member when they were removed from a group. Their account may get another one later. */
  email?: string | null
  /** The invite codes that a `suspended` member knows. */
  codes?: string[]
}

export const marks = new Collection<Mark>('marks', { kind: 'kind', user: 'user', target: 'target', at: 'at' }, [
  ['user', 'kind', 'at'],
  ['target', 'kind'],
])

const idOf = (kind: MarkKind, user: string, target: string) => `${kind}:${user}:${target}`

export const hasMark = (kind: MarkKind, viewer: Viewer, target: string) => Boolean(viewer && marks.get(idOf(kind, viewer._id, target)))

/** Sets or removes a mark, and returns whether that changed anything. */
export function setMark(kind: MarkKind, user: string, target: string, set = true, details: Partial<Mark> = {}): boolean {
  const _id = idOf(kind, user, target)
  if (Boolean(marks.get(_id)) === set) return false
  if (set) marks.insert({ _id, kind, user, target, at: Date.now(), ...details })
  else marks.remove(_id)
  return true
}
