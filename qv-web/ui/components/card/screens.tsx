import type { DocumentNode } from 'graphql'
import { lazyScreen } from '../generic/lazyScreen'
import type { ChapterSettings, ContentCard } from './contentCard'

/** The list in which a card is shown, to be asked for again when something moves. */
export interface ActiveQuery {
  query: DocumentNode
}

/** What a screen gets that a card's menu opens. */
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
