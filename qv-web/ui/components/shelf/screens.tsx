import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { CollectionCard } from './CollectionCardHeader'

export const MoveItemForm = lazyScreen(() => import('./MoveItemForm'))

export const LibraryForm = notBuiltYet<{ card: CollectionCard; close(): void }>('Library')

export const LibraryInfoForm = notBuiltYet('Library information')
export const BigScreenPage = lazyScreen(() => import('../../pages/bigScreen/BigScreenPage'))
export const FullScreenPage = lazyScreen(() => import('../../pages/fullScreen/FullScreenPage'))
