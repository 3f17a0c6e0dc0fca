import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const embed: CardKind = {
  ...mediaPost,
  media: { Item: lazyScreen(() => import('../bodies/EmbedItem')), needsNoCaption: true },
}
