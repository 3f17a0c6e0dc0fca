import { ImageIcon } from '../../../dsc/icons'
import { PhotoItem } from '../bodies/PhotoItem'
import type { CardKind } from '../cardKinds'
import { picturePost } from './sharedKinds'

export const image: CardKind = {
  ...picturePost,
  icon: ImageIcon,
  media: { Item: PhotoItem, needsNoCaption: true },
  isAllowedByDefault: true,
  hasOptionalTitle: true,
  canHoldChapters: true,
}
