import { lazyScreen } from '../generic/lazyScreen'

export const PostboxBody = lazyScreen(() => import('./PostboxBody'))
export const PromptsPanel = lazyScreen(() => import('./PromptsPanel'))
