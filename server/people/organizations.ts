import { folded, nameKey } from 'qv-core/rules/searchable'
import type { Resolvers } from '../context'
import { type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { isFromStranger, isSuperAdmin } from '../rights'
import { Collection, type Stored } from '../store/collection'
import { moment } from '../store/moment'
import { bestNamed } from './named'

export interface OrganizationRecord extends Stored {
  name: string
  /** Nobody for one that a visitor added, while that was possible. */
  createdBy: string | null
  created: string
  updated: string
}

export const organizations = new Collection<OrganizationRecord>('organizations', {
  name: ({ name }) => nameKey(name),
  spelling: ({ name }) => folded(name),
})

const SHOWN = 30

/** The organization of this name, which the user adds when there is none. */
export function organizationNamed(user: UserRecord, text: string): OrganizationRecord {
  const name = text.trim().slice(0, 256)
  demand(name, 'The organization needs a name.')
  const created = moment()
  return organizations.first({ spelling: folded(name) }) ?? organizations.insert({ name, createdBy: user._id, created, updated: created })
}

export const organizationResolvers: Resolvers = {
  Query: {
    organizationById(_, { _id }, { viewer }) {
      const organization = organizations.get(_id)
      return isFromStranger(viewer, organization?.createdBy) ? null : organization
    },
    searchOrganizations: (_, { searchQuery }, { viewer }) =>
      bestNamed(organizations, searchQuery, { order: 'name', keep: ({ createdBy }) => !isFromStranger(viewer, createdBy) }, SHOWN),
  },
  Mutation: {
    addOrganization: (_, { input }, { user }) => organizationNamed(user, input.name),
    deleteOrganization(_, { _id }, { user }) {
      const organization = organizations.get(_id)
      const isOwn = organization?.createdBy === user._id
      demand(organization && (isOwn || isSuperAdmin(user)), 'Only the person who added an organization can delete it.')
      const isNamedByOthers = users.list({ organization: _id }, { limit: 2 }).some((person) => person._id !== user._id)
      demand(!isNamedByOthers || isSuperAdmin(user), 'Others name this organization in their profiles by now, so it stays.')
      organizations.remove(_id)
      return true
    },
  },
  Organization: {
    createdBy: ({ createdBy }) => users.get(createdBy),
  },
}
