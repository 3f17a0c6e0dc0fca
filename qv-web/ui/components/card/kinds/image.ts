import { ImageIcon } from '../../../dsc/icons'
import { PhotoItem } from '../bodies/PhotoItem'
import type { CardKind } from '../cardKinds'
import { picturePost } from './looks'

export const image: CardKind = {
  ...picturePost,
  icon: ImageIcon,
  media: { Item: PhotoItem, namesItself: true },
  isUsual: true,
  isTitled: true,
  canHoldChapters: true,
}
