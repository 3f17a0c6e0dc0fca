import type { DocumentNode } from 'graphql'
import { lazyScreen } from '../generic/lazyScreen'
import type { ChapterSettings, ContentCard } from './contentCard'

/** The query of the list that shows a card. It is refetched after the card has been deleted. */
export interface ActiveQuery {
  query: DocumentNode
}

/** The props of a screen that is opened from a card's menu. */
export interface CardScreenProps {
  card: ContentCard
  activeQuery?: ActiveQuery
  chapterSettings?: ChapterSettings | null
  close(): void
}

export const ContentCardView = lazyScreen(async () => ({ default: (await import('./ContentCardView')).ContentCardView }))
export const UpdateCardContainer = lazyScreen(() => import('./edit/UpdateCardContainer'))
export const CardTagsForm = lazyScreen(() => import('./edit/tags/CardTagsForm'))
export const SuggestContentEdit = lazyScreen(() => import('./edit/SuggestContentEdit'))
