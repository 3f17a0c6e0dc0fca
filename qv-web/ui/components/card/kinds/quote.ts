import { preloadedScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const quote: CardKind = {
  ...mediaPost,
  media: { Item: preloadedScreen(() => import('../bodies/QuoteItem')), needsNoCaption: true },
}
