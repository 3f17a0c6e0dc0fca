import { PeopleIcon } from '../../../dsc/icons'
import { CreateGroupForm } from '../../composer/screens'
import { EditEventGroupForCard } from '../../event/screens'
import { preloadedScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, withoutAuthor } from './sharedKinds'

const body = preloadedScreen(() => import('../bodies/EventGroupItem'))

export const group: CardKind = {
  ...withoutAuthor,
  icon: PeopleIcon,
  body,
  media: { Item: body, needsNoCaption: true, hasTitle: true },
  startsWithPicture: always,
  hasNoVotes: true,
  isAllowedByDefault: true,
  createForm: { Form: CreateGroupForm },
  editForm: EditEventGroupForCard,
}
