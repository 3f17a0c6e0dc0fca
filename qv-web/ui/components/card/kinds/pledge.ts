import { FlagIcon } from '../../../dsc/icons'
import { CreatePledgeForm, PledgeItemsList } from '../../pledge/screens'
import type { CardKind } from '../cardKinds'
import { campaign } from './sharedKinds'

export const pledge: CardKind = {
  ...campaign,
  icon: FlagIcon,
  body: PledgeItemsList,
  isNeverListRow: true,
  isAllowedByDefault: true,
  createForm: { Form: CreatePledgeForm, isFullScreen: true },
}
