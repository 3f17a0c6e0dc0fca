import { PhotoItem } from '../bodies/PhotoItem'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const imageFull: CardKind = {
  ...mediaPost,
  media: { Item: PhotoItem },
  canHoldChapters: true,
}
