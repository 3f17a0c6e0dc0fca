import { PeopleIcon } from '../../../dsc/icons'
import { CreateGroupForm } from '../../composer/screens'
import { EditEventGroupForCard } from '../../event/screens'
import { memberScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, notice } from './looks'

const body = memberScreen(() => import('../bodies/EventGroupItem'))

export const group: CardKind = {
  ...notice,
  icon: PeopleIcon,
  body,
  media: { Item: body, namesItself: true, hasTitle: true },
  startsWithPicture: always,
  hasNoVotes: true,
  isUsual: true,
  createForm: { Form: CreateGroupForm },
  editForm: EditEventGroupForCard,
}
