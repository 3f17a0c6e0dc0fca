import { folded, nameKey } from 'qv-core/rules/searchable'
import type { Resolvers } from '../context'
import { users } from '../records'
import { demand } from '../refusal'
import { isSuperAdmin } from '../rights'
import { Collection, type Stored } from '../store/collection'
import { moment } from '../store/moment'
import { bestNamed } from './named'

export interface OrganizationRecord extends Stored {
  name: string
  /** Nobody for one that somebody named while he signed up. */
  createdBy: string | null
  created: string
  updated: string
}

export const organizations = new Collection<OrganizationRecord>('organizations', {
  name: ({ name }) => nameKey(name),
  spelling: ({ name }) => folded(name),
})

const SHOWN = 30

export const organizationResolvers: Resolvers = {
  Query: {
    organizationById: (_, { _id }) => organizations.get(_id),
    searchOrganizations: (_, { searchQuery }) => bestNamed(organizations, searchQuery, { order: 'name' }, SHOWN),
  },
  Mutation: {
    addOrganization(_, { input }, { viewer }) {
      const name = input.name.trim().slice(0, 256)
      demand(name, 'The organization needs a name.')
      const created = moment()
      const createdBy = viewer?._id ?? null
      return organizations.first({ spelling: folded(name) }) ?? organizations.insert({ name, createdBy, created, updated: created })
    },
    deleteOrganization(_, { _id }, { user }) {
      const organization = organizations.get(_id)
      demand(organization && (organization.createdBy === user._id || isSuperAdmin(user)), 'Only who added an organization can delete it.')
      organizations.remove(_id)
      return true
    },
  },
  Organization: {
    createdBy: ({ createdBy }) => users.get(createdBy),
  },
}
