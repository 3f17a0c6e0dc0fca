import { type Resolvers, withoutTransaction } from '../api/context'
import { visibleCards } from '../card/card'
import { taskReports } from '../card/taskReports'
import { ensure } from '../errors'
import { filterValues } from '../input/withoutNulls'
import { canActFor, type Viewer } from '../permissions'
import { pageOf } from '../store/collection'
import { cards, type GroupRecord, memberships, users } from '../store/records'
import { filterEngagements, PERSONAL_FILTERS } from './engagementFilters'
import { rowsOf } from './engagementRows'
import { analyzedGroup, engagementsIn, scopeFrom, visibleSubgroups } from './engagements'
import { createReport, reports } from './report'

function membersOf(viewer: Viewer, group: GroupRecord) {
  const members = memberships.list(
    { group: visibleSubgroups(viewer, group).map(({ _id }) => _id), standing: ['admin', 'member'] },
    { order: 'since' },
  )
  return users.getAll([...new Set(members.map(({ user }) => user))])
}

const pledgeCardsOf = (viewer: Viewer, group: GroupRecord) =>
  cards.list({ type: 'pledge', shelf: visibleSubgroups(viewer, group).flatMap(({ shelf }) => shelf ?? []) })

export const analyticsResolvers: Resolvers = {
  Query: {
    runEngagementJob(_, { input }, { viewer }) {
      const { engagementType, aggregationType, filters, sort, limit, cursor } = input
      const scope = scopeFrom(viewer, input.scope)
      const isPersonallyFiltered = filterValues(filters)?.some(({ type }) => PERSONAL_FILTERS.includes(type))
      ensure(scope.canSeeNames || !isPersonallyFiltered, 'Only administrators can filter by person, answer or time.')
      const rows = rowsOf(viewer, aggregationType, filterEngagements(engagementsIn(engagementType, scope, aggregationType), filters), sort)
      const isPersonal = aggregationType === 'USERS' || aggregationType === 'RECRUITS'
      return {
        scope: { type: input.scope.type, card: scope.card, keyId: scope.keyId },
        aggregationCount: rows.length,
        engagementCount: rows.reduce((sum, { count }) => sum + count, 0),
        limit,
        data: pageOf(isPersonal && !scope.canSeeNames ? [] : rows, limit, cursor),
      }
    },

    getEngagementFilters(_, { groupId, include }, { viewer }) {
      const group = analyzedGroup(viewer, groupId)
      const sections = filterValues(include)
      const isIncluded = (type: NonNullable<typeof sections>[number]) => !sections || sections.includes(type)
      return {
        pledgeCards: () => (isIncluded('PLEDGE_CARD') ? visibleCards(viewer, pledgeCardsOf(viewer, group)) : []),
        nations: () =>
          isIncluded('NATION') ? [...new Set(membersOf(viewer, group).flatMap(({ profile }) => profile.country || []))].sort() : [],
        groups: () => (isIncluded('GROUP') ? visibleSubgroups(viewer, group) : []),
        recruiters: () =>
          isIncluded('RECRUITER')
            ? membersOf(viewer, group).filter(({ _id }) => taskReports.list({ user: _id }).some(({ verifier }) => verifier))
            : [],
      }
    },
  },

  Mutation: {
    generateReport: withoutTransaction(async (_, { input }, { user }) => createReport(user, input)),
  },

  User: {
    reports: (person, _, { viewer }) => (canActFor(viewer, person) ? reports.list({ creator: person._id }, { order: '-date' }) : null),
  },
  Report: {
    creator: ({ creator }) => users.get(creator),
  },
}
