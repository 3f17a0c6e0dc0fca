import type { DocumentNode } from 'graphql'
import type { ComponentType } from 'react'
import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { CardBodyProps } from './cardKinds'
import type { ChapterSettings, ContentCard } from './contentCard'

// What a card opens and shows of other features. Each becomes a lazy import as soon as it is there.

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

export const UpdateCardContainer = lazyScreen(() => import('./edit/UpdateCardContainer'))
export const EditPledgeForm = screen('Edit')
export const OptimizeCard = screen('Optimize')
export const MoveItemForm = lazyScreen(() => import('../shelf/MoveItemForm'))
export const CardTagsForm = lazyScreen(() => import('./edit/tags/CardTagsForm'))
export const SuggestContentEdit = lazyScreen(() => import('./edit/SuggestContentEdit'))
export const ShareToThreadList = lazyScreen(() => import('../messaging/ShareToThreadList'))
export const NotifyPanel = lazyScreen(() => import('../notification/NotifyPanel'))
export const GroupPaymentsPanel = notBuiltYet<{ groupId: string }>('Edit Tickets')

const body = (title: string): ComponentType<CardBodyProps> => notBuiltYet(title)

export const PledgeItemsList = body('Pledge')
export const MobilizationBody = body('Mobilization')
export const MetaChannelCardBody = lazyScreen(() => import('../group/channels/MetaChannelCardBody'))
export const PostboxBody = lazyScreen(() => import('../feed/PostboxBody'))
export const VoteOrSkipItem = lazyScreen(() => import('../voting/VoteOrSkipItem'))
export const SurveyResultsCard = body('Survey results')

const groupBlock = (title: string): ComponentType<{ groupId: string }> => notBuiltYet(title)

export const EventDetailsCard = groupBlock('Event details')
export const ShoppingCartModal = groupBlock('Tickets')
export const EventSponsorsCard = groupBlock('Sponsors')
export const EventSpeakersCard = groupBlock('Speakers')
export const EventSessionsCard = groupBlock('Sessions')
