import { lazyScreen } from '../generic/lazyScreen'

// What the chapters open and show of other features.

export const ChannelsCard = lazyScreen(() => import('../group/channels/ChannelsCard'))
export const VoteOrSkipButton = lazyScreen(() => import('../voting/VoteOrSkipButton'))
