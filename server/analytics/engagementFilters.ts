import type { EngagementFilterInput, EngagementFilterType, EngagementInput } from 'qv-core/graphql/generated/schemaTypes'
import { findCard } from '../card/card'
import { filterValues } from '../input/withoutNulls'
import { groupsAbove } from '../permissions'
import { groups, users } from '../store/records'
import type { Engagement } from './engagements'

type Filter = (engagement: Engagement, values: string[], filter: EngagementFilterInput) => boolean

function isWithin(groupId: string | undefined, values: string[]): boolean {
  const group = groups.get(groupId)
  return group !== undefined && [group, ...groupsAbove(group)].some(({ _id }) => values.includes(_id))
}

const answersOf = (user: string | undefined, question: string | null | undefined) =>
  (users.get(user)?.profile.customFields ?? []).flatMap(({ values }) =>
    values.filter(({ id }) => id === question).flatMap((each) => each.values ?? []),
  )

/** Whether an engagement passes the filter. If the filter has several values, one match is enough. */
const filters: Record<EngagementFilterType, Filter> = {
  NATION: ({ nation }, values) => values.includes(nation ?? ''),
  GROUP: ({ group }, values, { parentUrl }) => isWithin(group, parentUrl ? [parentUrl] : values),
  RECRUITER: ({ user }, values) => values.includes(user ?? ''),
  CUSTOM_FIELD({ user }, values, { cfId }) {
    const answers = answersOf(user, cfId)
    return values.length > 0 ? answers.some((answer) => values.includes(answer)) : answers.length > 0
  },
  TIME_WINDOW: ({ at }, _, { startDate, endDate }) => {
    const time = Date.parse(at)
    return time >= Number(startDate ?? 0) && time < Number(endDate ?? Number.POSITIVE_INFINITY)
  },
  PLEDGE_CARD: ({ card }, values) => values.some((url) => findCard(url)?._id === card),
  PLEDGE_KEY: ({ pledgeKey }, values) => values.includes(pledgeKey ?? ''),
  NEW_RECRUIT: ({ recruit }, _, { is }) => (recruit?.recruitType === 'NEW') === (is ?? true),
  RECRUIT_TYPE: ({ recruit }, values) => values.includes(recruit?.recruitType ?? ''),
  DEACTIVATED: ({ user }, _, { is }) => (users.get(user)?.accountStatus === 'inactive') === (is ?? true),
}

/** Filters that single out individuals, so that even counts would reveal what each of them did. */
export const PERSONAL_FILTERS: EngagementFilterType[] = ['RECRUITER', 'CUSTOM_FIELD', 'TIME_WINDOW']

export function filterEngagements(engagements: Engagement[], sent: EngagementInput['filters']): Engagement[] {
  const chosen = (filterValues(sent) ?? []).map((filter) => ({ filter, values: filterValues(filter.values) ?? [] }))
  return engagements.filter((engagement) => chosen.every(({ filter, values }) => filters[filter.type](engagement, values, filter)))
}
