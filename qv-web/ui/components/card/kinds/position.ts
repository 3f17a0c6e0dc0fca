import { BriefcaseIcon } from '../../../dsc/icons'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './looks'

export const position: CardKind = {
  ...mediaPost,
  icon: BriefcaseIcon,
}
