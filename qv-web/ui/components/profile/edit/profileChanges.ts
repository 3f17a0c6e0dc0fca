import type { CurrentUser } from 'qv-core/client/currentUser'
import type { UpdateUserMutationVariables } from 'qv-core/graphql/user/generated/mutations'
import type { LocationValue } from '../../../dsc/location/locationValue'
import type { Organization } from '../../organization/OrganizationPicker'

/** What somebody has edited in his profile. */
export type ProfileChanges = Omit<UpdateUserMutationVariables, '_id' | 'location' | 'organization' | 'customFields'> & {
  location?: LocationValue | null
  organization?: Pick<Organization, '_id' | 'name'> | null
}

/** What is sent: only what differs from what is stored. */
export function toProfileUpdate(changes: ProfileChanges, stored: CurrentUser['profile']): Omit<UpdateUserMutationVariables, '_id'> {
  const changed = Object.entries(changes).filter(([name, value]) => value !== stored?.[name as keyof typeof stored])
  return Object.fromEntries(
    changed.map(([name, value]) => [name, name === 'organization' ? ((value as ProfileChanges['organization'])?._id ?? null) : value]),
  )
}
