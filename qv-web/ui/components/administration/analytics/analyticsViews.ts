import type { EngagementDataType, EngagementScopeInput, EngagementType } from 'qv-core/graphql/generated/schemaTypes'
import type { GetPledgesForGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { isAliasItem } from '../../card/contentCard'
import type { Group } from '../../group/group'
import type { EngagementFilterData } from './listViews'

export type AnalysedGroup = Pick<Group, '_id' | 'profile' | 'totalMembers'>
export type PledgeCard = NonNullable<GetPledgesForGroupQuery['getPledgesForGroup']>[number]

export interface AnalyticsTile {
  displayName: string
  engagementType?: EngagementType
  aggregationType?: EngagementDataType
  /** The rows are only a list of names, so there is nothing to compare. */
  disableComparison?: boolean
}

/** One block of a group's dashboard. Tiles inherit the view's values unless they have their own. */
export interface AnalyticsView {
  overview: {
    sourceTitle: string
    title: string
    unit: string
    totalNumber: number
    image?: string | null
    pledgeCard?: Pick<PledgeCard, 'pledgeItems'>
  }
  engagementType?: EngagementType
  aggregationType?: EngagementDataType
  scope: EngagementScopeInput
  tiles: AnalyticsTile[]
}

const ENGAGEMENT_TILES: AnalyticsTile[] = [
  { displayName: 'Comments', engagementType: 'COMMENTS' },
  { displayName: 'Votes', engagementType: 'VOTES' },
  { displayName: 'Posts', engagementType: 'POSTS' },
]

const PLEDGE_TILES: AnalyticsTile[] = [
  { displayName: 'Users', aggregationType: 'USERS' },
  { displayName: 'Groups', aggregationType: 'GROUPS' },
  { displayName: 'Nations', aggregationType: 'NATIONS' },
  { displayName: 'Recruits', aggregationType: 'RECRUITS', disableComparison: true },
]

const describeGroup = ({ _id, profile }: AnalysedGroup) => ({
  sourceTitle: profile?.full_name ?? '',
  image: profile?.picture || profile?.coverPhoto,
  scope: { type: 'GROUP' as const, groupId: _id },
})

export function getMemberEngagementView(group: AnalysedGroup): AnalyticsView {
  const { scope, ...source } = describeGroup(group)
  const overview = { ...source, title: 'Member Engagement', unit: 'Members', totalNumber: group.totalMembers ?? 0 }
  return { overview, aggregationType: 'USERS', scope, tiles: ENGAGEMENT_TILES }
}

export function getGroupEngagementView(group: AnalysedGroup, filters: EngagementFilterData | null | undefined): AnalyticsView {
  const { scope, ...source } = describeGroup(group)
  const overview = { ...source, title: 'Group Engagement', unit: 'Groups', totalNumber: filters?.groups?.length ?? 0 }
  return { overview, aggregationType: 'GROUPS', scope, tiles: ENGAGEMENT_TILES }
}

export function getPledgeEngagementView(group: AnalysedGroup, pledgeCard: PledgeCard): AnalyticsView {
  const { title, media, aliases } = pledgeCard
  // A pledge can refer to another card, which holds its tasks and the members' reports.
  const tasks = aliases?.filter(isAliasItem).find(({ item }) => item?.pledgeItems)
  const { pledgeItems } = tasks?.item ?? pledgeCard
  return {
    overview: {
      sourceTitle: group.profile?.full_name ?? '',
      // The title is edited on the card with the tasks.
      title: tasks?.item?.title ?? title ?? '',
      unit: 'Pledges',
      totalNumber: pledgeItems?.totalPledges ?? 0,
      image: media?.thumb,
      pledgeCard: { pledgeItems },
    },
    engagementType: 'PLEDGES',
    scope: { type: 'PLEDGE_KEY', cardUrl: tasks?.url ?? pledgeCard.url, keyId: pledgeItems?.pledges?.[0]?._id },
    tiles: PLEDGE_TILES,
  }
}
