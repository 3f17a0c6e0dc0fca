import type { CurrentUser } from 'qv-core/client/currentUser'
import type { UpdateUserMutationVariables } from 'qv-core/graphql/user/generated/mutations'
import { changesSince } from 'qv-core/rules/changes'
import type { LocationValue } from '../../../dsc/location/locationValue'
import type { Organization } from '../../organization/OrganizationPicker'

/** What somebody has edited in his profile. */
export type ProfileChanges = Omit<UpdateUserMutationVariables, '_id' | 'location' | 'organization' | 'customFields'> & {
  location?: LocationValue | null
  organization?: Pick<Organization, '_id' | 'name'> | null
}

/** What is sent: only what differs from what is stored. */
export function toProfileUpdate(changes: ProfileChanges, stored: CurrentUser['profile']): Omit<UpdateUserMutationVariables, '_id'> {
  const { organization, ...changed } = changesSince(stored ?? {}, changes)
  return { ...changed, ...(organization !== undefined && { organization: organization?._id ?? null }) }
}
