import { visible } from '../card/card'
import { taskReports } from '../card/taskReports'
import { inSteps, type Resolvers } from '../context'
import { wantedOnly } from '../presentOnly'
import { cards, type GroupRecord, memberships, users } from '../records'
import { demand } from '../refusal'
import { actsFor, type Viewer } from '../rights'
import { pageOf } from '../store/collection'
import { filtered, PERSONAL_FILTERS } from './engagementFilters'
import { rowsOf } from './engagementRows'
import { countedGroup, engagementsIn, network, scopeFrom } from './engagements'
import { makeReport, reports } from './report'

function membersOf(viewer: Viewer, group: GroupRecord) {
  const places = memberships.list(
    { group: network(viewer, group).map(({ _id }) => _id), standing: ['admin', 'member'] },
    { order: 'since' },
  )
  return users.getAll([...new Set(places.map(({ user }) => user))])
}

const pledgeCardsOf = (viewer: Viewer, group: GroupRecord) =>
  cards.list({ type: 'pledge', shelf: network(viewer, group).flatMap(({ shelf }) => shelf ?? []) })

export const analyticsResolvers: Resolvers = {
  Query: {
    runEngagementJob(_, { input }, { viewer }) {
      const { engagementType, aggregationType, filters, sort, limit, cursor } = input
      const scope = scopeFrom(viewer, input.scope)
      const isPersonallyFiltered = wantedOnly(filters)?.some(({ type }) => PERSONAL_FILTERS.includes(type))
      demand(scope.namesPeople || !isPersonallyFiltered, 'Only administrators choose by person, answer or time.')
      const rows = rowsOf(viewer, aggregationType, filtered(engagementsIn(engagementType, scope, aggregationType), filters), sort)
      const isPersonal = aggregationType === 'USERS' || aggregationType === 'RECRUITS'
      return {
        scope: { type: input.scope.type, card: scope.card, keyId: scope.keyId },
        aggregationCount: rows.length,
        engagementCount: rows.reduce((sum, { count }) => sum + count, 0),
        limit,
        data: pageOf(isPersonal && !scope.namesPeople ? [] : rows, limit, cursor),
      }
    },

    getEngagementFilters(_, { groupId, include }, { viewer }) {
      const group = countedGroup(viewer, groupId)
      const wanted = wantedOnly(include)
      const isWanted = (type: NonNullable<typeof wanted>[number]) => !wanted || wanted.includes(type)
      return {
        pledgeCards: () => (isWanted('PLEDGE_CARD') ? visible(viewer, pledgeCardsOf(viewer, group)) : []),
        nations: () =>
          isWanted('NATION') ? [...new Set(membersOf(viewer, group).flatMap(({ profile }) => profile.country || []))].sort() : [],
        groups: () => (isWanted('GROUP') ? network(viewer, group) : []),
        recruiters: () =>
          isWanted('RECRUITER')
            ? membersOf(viewer, group).filter(({ _id }) => taskReports.list({ user: _id }).some(({ verifier }) => verifier))
            : [],
      }
    },
  },

  Mutation: {
    generateReport: inSteps(async (_, { input }, { user }) => makeReport(user, input)),
  },

  User: {
    reports: (person, _, { viewer }) => (actsFor(viewer, person) ? reports.list({ creator: person._id }, { order: '-date' }) : null),
  },
  Report: {
    creator: ({ creator }) => users.get(creator),
  },
}
