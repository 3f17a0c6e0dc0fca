import type { CurrentUser } from 'qv-core/client/currentUser'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { Group } from '../group/group'

interface GroupAnalyticsDashboardProps {
  group: Pick<Group, '_id'>
  currentUser?: CurrentUser | null
}
export const GroupAnalyticsDashboard = notBuiltYet<GroupAnalyticsDashboardProps>('Analytics')

export const AdminPageContainer = notBuiltYet('Administration')
export const GenerateFormSpecPage = notBuiltYet('Form specifications')
