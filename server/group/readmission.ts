import { ensure } from '../errors'
import { groupsWithout, isGroupAdmin, isHero } from '../permissions'
import type { GroupRecord, UserRecord } from '../store/records'

/** The host of a trip can't let in people whom an admin of the class above it has removed. */
export const ensureCanReadmit = (actor: UserRecord, group: GroupRecord, person: UserRecord) =>
  ensure(
    groupsWithout(person, group).every((each) => isGroupAdmin(actor, each)),
    'This person was removed from the group above this one. Only its administrators can let them in again.',
  )

/** Tells the admin who answers a request to join that another one has removed the person. */
export function removalNotice(person: UserRecord, group: GroupRecord): string | null {
  const [removedFrom] = groupsWithout(person, group)
  if (!removedFrom) return null
  const name = removedFrom._id === group._id ? 'this group' : 'the group above this one'
  return `${isHero(person) ? 'They or their guardian' : 'They'} were removed from ${name} earlier.`
}
