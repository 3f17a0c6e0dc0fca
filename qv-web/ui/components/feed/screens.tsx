import { lazyScreen } from '../generic/lazyScreen'

// What the feed opens of other features.

export const NewPostContainer = lazyScreen(() => import('../composer/NewPostContainer'))
