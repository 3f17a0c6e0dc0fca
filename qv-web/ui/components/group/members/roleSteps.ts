import { GroupMembershipRole } from 'qv-core/graphql/generated/schemaTypes'

export type RoleStep = 'makeAdmin' | 'demote' | 'remove' | 'leave'

interface Row {
  isViewerAdmin: boolean
  isOwnRow: boolean
  role: GroupMembershipRole
  /** The group behind the home button can't be left. */
  isHomeGroup: boolean
}

/** How the viewer can change a person's role in the group. */
export function getRoleSteps({ isViewerAdmin, isOwnRow, role, isHomeGroup }: Row): RoleStep[] {
  const isAdmin = role === GroupMembershipRole.Owner
  if (!isAdmin && role !== GroupMembershipRole.Member) return []
  if (!isViewerAdmin) return isOwnRow && !isHomeGroup ? ['leave'] : []
  if (isAdmin) return isOwnRow ? [] : ['demote', 'remove']
  return ['makeAdmin', 'remove']
}
