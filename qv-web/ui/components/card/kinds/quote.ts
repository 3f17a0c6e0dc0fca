import { memberScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './looks'

export const quote: CardKind = {
  ...mediaPost,
  media: { Item: memberScreen(() => import('../bodies/QuoteItem')), namesItself: true },
}
