import { HeadingIcon } from '../../../dsc/icons'
import { CreateHeaderForm } from '../../composer/screens'
import type { CardKind } from '../cardKinds'
import { notice } from './looks'

export const header: CardKind = {
  ...notice,
  hasNoEngagement: true,
  isBare: true,
  body: ({ card }) => <h2 className="qx-header-card">{card.title}</h2>,
  icon: HeadingIcon,
  isUsual: true,
  createForm: { Form: CreateHeaderForm },
}
