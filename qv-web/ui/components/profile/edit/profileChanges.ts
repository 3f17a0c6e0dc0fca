import type { UpdateUserMutationVariables } from 'qv-core/graphql/user/generated/mutations'
import { changesSince } from 'qv-core/rules/merge/mergeRecords'
import type { Organization } from '../../organization/OrganizationPicker'

/** The values of the profile form. */
export type ProfileChanges = Omit<UpdateUserMutationVariables, '_id' | 'organization' | 'customFields'> & {
  organization?: Pick<Organization, '_id' | 'name'> | null
}

/** The mutation's variables: only what has changed. */
export function toProfileUpdate(changes: ProfileChanges, before: ProfileChanges): Omit<UpdateUserMutationVariables, '_id'> {
  const { organization, ...changed } = changesSince(before, changes)
  return { ...changed, ...(organization !== undefined && { organization: organization?._id ?? null }) }
}

/** The original texts. The server uses them to merge changes made on another device meanwhile. */
export const getOriginalTexts = ({ email: _, ...before }: ProfileChanges) =>
  Object.fromEntries(Object.entries(before).filter(([, value]) => typeof value !== 'object' || value === null))
