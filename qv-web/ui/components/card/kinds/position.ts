import { BriefcaseIcon } from '../../../dsc/icons'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const position: CardKind = {
  ...mediaPost,
  icon: BriefcaseIcon,
}
