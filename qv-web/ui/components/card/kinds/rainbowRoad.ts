import { FlagIcon } from '../../../dsc/icons'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { lesson } from './lesson'

export const rainbowRoad: CardKind = {
  ...lesson,
  icon: FlagIcon,
  createForm: { isFullScreen: true },
  editForm: lazyScreen(() => import('../edit/RainbowRoadForm')),
}
