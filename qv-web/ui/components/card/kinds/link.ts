import { LinkIcon } from '../../../dsc/icons'
import { LinkItem } from '../bodies/LinkItem'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const link: CardKind = {
  ...mediaPost,
  icon: LinkIcon,
  media: { Item: LinkItem },
  isAllowedByDefault: true,
  hasOptionalTitle: true,
  canHoldChapters: true,
}
