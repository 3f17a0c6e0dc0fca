import { notBuiltYet } from '../generic/NotBuiltYet'
import type { CollectionCard } from './CollectionCardHeader'

// What the libraries open of other features. Each becomes a lazy import as soon as it is there.

export const LibraryForm = notBuiltYet<{ card: CollectionCard; close(): void }>('Library')
