import { BriefcaseIcon } from '../../../dsc/icons'
import { MobilizationBody } from '../../posting/screens'
import type { CardKind } from '../cardKinds'
import { campaign } from './looks'

export const mobilization: CardKind = {
  ...campaign,
  icon: BriefcaseIcon,
  body: MobilizationBody,
}
