import type { UpdateUserMutationVariables } from 'qv-core/graphql/user/generated/mutations'
import { changesSince } from 'qv-core/rules/merge/mergeRecords'
import type { LocationValue } from '../../../dsc/location/locationValue'
import type { Organization } from '../../organization/OrganizationPicker'

/** What somebody has edited in his profile. */
export type ProfileChanges = Omit<UpdateUserMutationVariables, '_id' | 'location' | 'organization' | 'customFields'> & {
  location?: LocationValue | null
  organization?: Pick<Organization, '_id' | 'name'> | null
}

/** What is sent: only what differs from what stood there. */
export function toProfileUpdate(changes: ProfileChanges, before: ProfileChanges): Omit<UpdateUserMutationVariables, '_id'> {
  const { organization, ...changed } = changesSince(before, changes)
  return { ...changed, ...(organization !== undefined && { organization: organization?._id ?? null }) }
}

/** What was written before. Somebody may have changed it on another device since. */
export const textsIn = ({ email: _, ...before }: ProfileChanges) =>
  Object.fromEntries(Object.entries(before).filter(([, value]) => typeof value !== 'object' || value === null))
