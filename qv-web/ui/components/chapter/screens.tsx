import { lazyScreen } from '../generic/lazyScreen'

export const ChapterResources = lazyScreen(() => import('./ChapterResources'))
