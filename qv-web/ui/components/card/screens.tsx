import type { DocumentNode } from 'graphql'
import type { ComponentType } from 'react'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { CardBodyProps } from './cardKinds'
import type { ChapterSettings, ContentCard } from './contentCard'

// What a card opens and shows of other features. Each becomes a lazy import as soon as it is there:
// export const MoveItemForm = lazyScreen(() => import('../shelf/MoveItemForm'))

/** The list in which a card is shown, to be asked for again when something moves. */
export interface ActiveQuery {
  query: DocumentNode
}

export interface CardScreenProps {
  card: ContentCard
  activeQuery?: ActiveQuery
  chapterSettings?: ChapterSettings | null
  close(): void
}

const screen = (title: string): ComponentType<CardScreenProps> => notBuiltYet(title)

export const UpdateCardContainer = screen('Edit')
export const EditPledgeForm = screen('Edit')
export const OptimizeCard = screen('Optimize')
export const MoveItemForm = screen('Move')
export const CardTagsForm = screen('Edit Tags')
export const SuggestContentEdit = screen('Suggest Edit')
export const ShareToThreadList = screen('Share in messages')
export const NotifyPanel = notBuiltYet<{ groupId?: string; cardId: string; collectionType: 'CONTENT_CARD' }>('Notify Members')
export const GroupPaymentsPanel = notBuiltYet<{ groupId: string }>('Edit Tickets')

const body = (title: string): ComponentType<CardBodyProps> => notBuiltYet(title)

export const PledgeItemsList = body('Pledge')
export const MobilizationBody = body('Mobilization')
export const MetaChannelCardBody = body('Channels')
export const PostboxBody = body('Postbox')
export const VoteOrSkipItem = body('Vote')
export const SurveyResultsCard = body('Survey results')

const groupBlock = (title: string): ComponentType<{ groupId: string }> => notBuiltYet(title)

export const EventDetailsCard = groupBlock('Event details')
export const ShoppingCartModal = groupBlock('Tickets')
export const EventSponsorsCard = groupBlock('Sponsors')
export const EventSpeakersCard = groupBlock('Speakers')
export const EventSessionsCard = groupBlock('Sessions')
