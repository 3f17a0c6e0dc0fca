import { lazyScreen } from '../generic/lazyScreen'

export const GroupAnalyticsDashboard = lazyScreen(() => import('./analytics/GroupAnalyticsDashboard'))

export const GenerateFormSpecPage = lazyScreen(() => import('./GenerateFormSpecPage'))
export const PlatformSurveyGenerator = lazyScreen(() => import('./PlatformSurveyGenerator'))
export const PlatformCardEditor = lazyScreen(() => import('./PlatformCardEditor'))
