import { CalendarIcon } from '../../../dsc/icons'
import { CreateEventListingForm, UpdateEventListing } from '../../event/screens'
import { memberScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, notice } from './looks'

const body = memberScreen(() => import('../bodies/EventItem'))

export const event: CardKind = {
  ...notice,
  icon: CalendarIcon,
  body,
  media: { Item: body, namesItself: true, hasTitle: true },
  startsWithPicture: always,
  hasNoVotes: true,
  isUsual: true,
  createForm: { Form: CreateEventListingForm, isFullScreen: true },
  editForm: UpdateEventListing,
}
