import { participants, type ThreadRecord } from '../conversation/thread'
import { type CardRecord, type GroupRecord, groups, memberships, pair, type UserRecord, users } from '../records'
import { groupOfCard, looksAfter } from './cards'
import { administersGroup, belongsToGroup, needsApproval } from './groups'
import { actsFor, areStrangers, havePartedWays } from './people'
import type { Viewer } from './viewer'

/** Where somebody is named. */
export interface Place {
  card?: CardRecord
  group?: GroupRecord
  thread?: ThreadRecord
}

const takePart = (thread: ThreadRecord, people: UserRecord[]) =>
  people.every(({ _id }) => participants.get(pair(thread._id, _id)) !== undefined)

/** Not by following the other while everybody could come in. */
const wasLetInto = (group: GroupRecord, person: UserRecord) =>
  belongsToGroup(person, group) && !memberships.get(pair(group._id, person._id))?.walkedIn

/**
 * Whether a place keeps somebody from the viewer because one of the two has blocked the other. They go on seeing each other in what
 * both belong to, but for a group into which anybody can come after the other. Who looks after the place or the person still has to.
 */
export function isKeptApart(viewer: Viewer, person: UserRecord, { card, thread, group }: Place = {}): boolean {
  if (!viewer || !havePartedWays(viewer, person) || actsFor(viewer, person)) return false
  const around = group ?? groups.get(thread?.group) ?? (card && groupOfCard(card))
  if ((around && administersGroup(viewer, around)) || (card && looksAfter(viewer, card))) return false
  if (around) return !needsApproval(around) || !wasLetInto(around, viewer) || !wasLetInto(around, person)
  return !thread || !takePart(thread, [viewer, person])
}

/** The same for who is known by his id, and of a hero for strangers. */
export function isHiddenAt(viewer: Viewer, id: string, place: Place): boolean {
  const person = users.get(id)
  return person !== undefined && (isKeptApart(viewer, person, place) || areStrangers(viewer, person))
}
