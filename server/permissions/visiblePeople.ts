import { groups, memberships, type UserRecord } from '../store/records'
import { isHiddenAt, type VisibilityScope } from './blocking'
import { administeredGroupIds, groupsWithParentsOf, isGroupAdmin, needsApproval } from './groups'
import { blockedIdsOf, isHero } from './people'
import { guardianOf, knownGuardianOf } from './removal'
import { isSuperAdmin, type Viewer } from './viewer'

// `isHiddenAt` as an SQL condition, so that the list of a large group or event needs only one query.

interface Condition {
  sql: string
  values: (string | number)[]
}

const idsOf = (list: { _id: string }[]) => JSON.stringify(list.map(({ _id }) => _id))

/** Like `isSupervised`, for the conversation `own.thread`, which belongs to no group. */
const isSupervisedBy = (guardian: string) => `EXISTS (
  SELECT 1 FROM participants JOIN users AS guardians ON guardians._id = user AND guardians.accountStatus IS NOT 'inactive'
  WHERE participants._id = own.thread || ':' || ${guardian})`

/**
 * Selects everybody who isn't a stranger to the viewer, by the rules of `areChildAndStranger`. For an adult viewer, the result is only
 * complete for heroes.
 */
function knownPeople(viewer: UserRecord): Condition {
  const approved = memberships.list({ user: viewer._id, standing: ['admin', 'member'] }).filter(({ walkedIn }) => !walkedIn)
  const closedGroups = groups.getAll(approved.map(({ group }) => group)).filter(needsApproval)
  const guardian = guardianOf(viewer) ?? ''
  return {
    sql: `
      SELECT _id FROM users WHERE isUserSuperAdmin = 1 OR guardian = ? OR _id IN (?, ?)
      UNION ALL SELECT _id FROM users WHERE guardian = ? AND guardianCode IS NULL
      UNION ALL SELECT other FROM connections WHERE user = ? AND status = 'connected'
      UNION ALL SELECT user FROM memberships WHERE "group" IN (SELECT value FROM json_each(?)) AND standing IN ('admin', 'member')
      UNION ALL SELECT user FROM memberships WHERE "group" IN (SELECT value FROM json_each(?)) AND standing = 'admin'
      UNION ALL SELECT user FROM memberships
        WHERE "group" IN (SELECT value FROM json_each(?)) AND standing IN ('admin', 'member') AND walkedIn IS NOT 1
      UNION ALL SELECT others.user FROM participants AS own
        JOIN threads ON threads._id = own.thread AND threads."group" IS NULL
        JOIN participants AS others ON others.thread = own.thread
        JOIN users ON users._id = others.user
        WHERE own.user = ?
          AND (? OR ${isSupervisedBy('?')})
          AND (users.isHero = 0 OR ${isSupervisedBy('users.guardian')})`,
    values: [
      ...[viewer._id, guardian, viewer._id, knownGuardianOf(viewer) ?? viewer._id, viewer._id],
      ...[JSON.stringify(administeredGroupIds(viewer)), idsOf(groupsWithParentsOf(viewer)), idsOf(closedGroups)],
      ...[viewer._id, Number(!isHero(viewer)), guardian],
    ],
  }
}

/**
 * Leaves out people for whom the condition holds, in a list with a `user` column. Only the few accounts that can be hidden are checked,
 * which have an index of their own.
 */
const excluding = (condition: string) => `NOT EXISTS (
  SELECT 1 FROM users INDEXED BY "users mayBeHidden _id isHero accountStatus" WHERE mayBeHidden = 1 AND _id = user AND (${condition}))`

const IS_DEACTIVATED = "accountStatus = 'inactive'"

/**
 * For lists of members or guests with a `user` column: leaves out deactivated accounts, and people who are hidden from the viewer. Group
 * admins see all members: a deactivated one returns to the group with their account, unless an admin removes them.
 */
export function visiblePeopleAt(viewer: Viewer, scope: VisibilityScope): Condition {
  // The guests of an event card may be from outside, so group admins don't see all of them.
  if (scope.group && isGroupAdmin(viewer, scope.group)) return { sql: 'TRUE', values: [] }
  if (isSuperAdmin(viewer)) return { sql: excluding(IS_DEACTIVATED), values: [] }
  if (!viewer) return { sql: excluding(`${IS_DEACTIVATED} OR isHero = 1`), values: [] }
  const blocked = JSON.stringify(blockedIdsOf(viewer).filter((id) => isHiddenAt(viewer, id, scope)))
  const known = knownPeople(viewer)
  const listed = isHero(viewer)
    ? `${excluding(IS_DEACTIVATED)} AND user IN (${known.sql})`
    : excluding(`${IS_DEACTIVATED} OR (isHero = 1 AND _id NOT IN (${known.sql}))`)
  return { sql: `user NOT IN (SELECT value FROM json_each(?)) AND ${listed}`, values: [blocked, ...known.values] }
}
