import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const PostboxBody = lazyScreen(() => import('./PostboxBody'))
export const PromptsPanel = notBuiltYet('Channels')
