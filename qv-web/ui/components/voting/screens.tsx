import { lazyScreen } from '../generic/lazyScreen'

export const CardVotingWidget = lazyScreen(() => import('./CardVotingWidget'))
export const CreateVoteGalleryForm = lazyScreen(() => import('./CreateVoteGalleryForm'))
export const VoteOrSkipButton = lazyScreen(() => import('./VoteOrSkipButton'))
export const VoteOrSkipItem = lazyScreen(() => import('./VoteOrSkipItem'))
export const VoteOrSkipPreview = lazyScreen(() => import('./VoteOrSkipPreview'))
export const VoteGalleryUpdateForm = lazyScreen(() => import('./VoteGalleryUpdateForm'))
