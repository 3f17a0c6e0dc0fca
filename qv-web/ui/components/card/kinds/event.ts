import { CalendarIcon } from '../../../dsc/icons'
import { CreateEventListingForm, UpdateEventListing } from '../../event/screens'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, notice } from './looks'

const body = lazyScreen(() => import('../bodies/EventItem'))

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
