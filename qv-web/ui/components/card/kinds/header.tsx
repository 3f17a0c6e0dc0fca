import { HeadingIcon } from '../../../dsc/icons'
import { CreateHeaderForm } from '../../composer/screens'
import type { CardKind } from '../cardKinds'
import { withoutAuthor } from './sharedKinds'

const Heading = ({ card }: { card: { title?: string | null } }) => <h2 className="qx-header-card">{card.title}</h2>

export const header: CardKind = {
  ...withoutAuthor,
  isEngagementForEditors: true,
  hasNoFrame: true,
  body: Heading,
  icon: HeadingIcon,
  isAllowedByDefault: true,
  createForm: { Form: CreateHeaderForm, Preview: Heading },
}
