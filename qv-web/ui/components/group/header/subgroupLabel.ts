import type { DashboardGroup } from '../group'

/** Such as "3 Subgroups". */
export function subgroupLabel({ totalChildGroups, childGroups }: Pick<DashboardGroup, 'totalChildGroups' | 'childGroups'>): string {
  if (!totalChildGroups) return ''
  return `${totalChildGroups} ${childGroups?.results?.length === 1 ? 'Subgroup' : 'Subgroups'}`
}
