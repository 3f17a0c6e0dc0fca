import { FlagIcon } from '../../../dsc/icons'
import { PledgeItemsList } from '../../pledge/screens'
import type { CardKind } from '../cardKinds'
import { campaign } from './looks'

export const pledge: CardKind = {
  ...campaign,
  icon: FlagIcon,
  body: PledgeItemsList,
  isNeverRow: true,
  isUsual: true,
}
