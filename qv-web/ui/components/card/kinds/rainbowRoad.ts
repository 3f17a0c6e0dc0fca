import { FlagIcon } from '../../../dsc/icons'
import { lazyScreen } from '../../generic/lazyScreen'
import { CreateQuest } from '../../quest/screens'
import type { CardKind } from '../cardKinds'
import { lesson } from './lesson'

export const rainbowRoad: CardKind = {
  ...lesson,
  icon: FlagIcon,
  createForm: { Form: CreateQuest, isFullScreen: true },
  editForm: lazyScreen(() => import('../edit/RainbowRoadForm')),
}
