import { PhotoItem } from '../bodies/PhotoItem'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './looks'

export const imageFull: CardKind = {
  ...mediaPost,
  media: { Item: PhotoItem },
  canHoldChapters: true,
}
