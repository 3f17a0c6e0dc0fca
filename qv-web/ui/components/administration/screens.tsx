import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const GroupAnalyticsDashboard = lazyScreen(() => import('./analytics/GroupAnalyticsDashboard'))

export const AdminPageContainer = lazyScreen(() => import('../../pages/admin/AdminPageContainer'))
export const GenerateFormSpecPage = lazyScreen(() => import('./GenerateFormSpecPage'))
export const PlatformSurveyGenerator = notBuiltYet('Platform survey')
export const PlatformCardEditor = notBuiltYet('Platform card')
