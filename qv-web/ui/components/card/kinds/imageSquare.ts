import { GridIcon } from '../../../dsc/icons'
import { PhotoItem } from '../bodies/PhotoItem'
import type { CardKind } from '../cardKinds'
import { picturePost } from './sharedKinds'

export const imageSquare: CardKind = {
  ...picturePost,
  icon: GridIcon,
  media: { Item: PhotoItem, needsNoCaption: true },
  isAllowedByDefault: true,
  hasOptionalTitle: true,
}
