import { foldText, nameKey } from 'qv-core/rules/searchText'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { isFromStranger, isSuperAdmin } from '../permissions'
import { Collection, type Stored } from '../store/collection'
import { type UserRecord, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { bestMatches } from './searchByName'

export interface OrganizationRecord extends Stored {
  name: string
  /** Null for organizations that visitors added, which is no longer possible. */
  createdBy: string | null
  created: string
  updated: string
}

export const organizations = new Collection<OrganizationRecord>('organizations', {
  name: ({ name }) => nameKey(name),
  spelling: ({ name }) => foldText(name),
})

const MAX_SUGGESTIONS = 30

/** The organization with this name. It is created if it doesn't exist. */
export function findOrAddOrganization(user: UserRecord, text: string): OrganizationRecord {
  const name = text.trim().slice(0, 256)
  ensure(name, 'The organization needs a name.')
  const created = timestamp()
  return organizations.first({ spelling: foldText(name) }) ?? organizations.insert({ name, createdBy: user._id, created, updated: created })
}

export const organizationResolvers: Resolvers = {
  Query: {
    organizationById(_, { _id }, { viewer }) {
      const organization = organizations.get(_id)
      return isFromStranger(viewer, organization?.createdBy) ? null : organization
    },
    searchOrganizations: (_, { searchQuery }, { viewer }) =>
      bestMatches(
        organizations,
        searchQuery,
        { order: 'name', filter: ({ createdBy }) => !isFromStranger(viewer, createdBy) },
        MAX_SUGGESTIONS,
      ),
  },
  Mutation: {
    addOrganization: (_, { input }, { user }) => findOrAddOrganization(user, input.name),
    deleteOrganization(_, { _id }, { user }) {
      const organization = organizations.get(_id)
      const isOwn = organization?.createdBy === user._id
      ensure(organization && (isOwn || isSuperAdmin(user)), 'Only the person who added an organization can delete it.')
      const isNamedByOthers = users.list({ organization: _id }, { limit: 2 }).some((person) => person._id !== user._id)
      ensure(!isNamedByOthers || isSuperAdmin(user), "Others now have this organization in their profiles, so it can't be deleted.")
      organizations.remove(_id)
      return true
    },
  },
  Organization: {
    /** Others would learn to whom an organization belongs, even if that person has removed it from their profile. */
    createdBy: ({ createdBy }, _, { viewer }) =>
      viewer && (createdBy === viewer._id || isSuperAdmin(viewer)) ? users.get(createdBy) : null,
  },
}
