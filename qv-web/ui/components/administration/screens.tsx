import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const GroupAnalyticsDashboard = lazyScreen(() => import('./analytics/GroupAnalyticsDashboard'))

export const AdminPageContainer = notBuiltYet('Administration')
export const GenerateFormSpecPage = notBuiltYet('Form specifications')
