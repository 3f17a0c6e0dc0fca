import { CalendarIcon } from '../../../dsc/icons'
import { CreateEventListingForm, UpdateEventListing } from '../../event/screens'
import { preloadedScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, withoutAuthor } from './sharedKinds'

const body = preloadedScreen(() => import('../bodies/EventItem'))

export const event: CardKind = {
  ...withoutAuthor,
  icon: CalendarIcon,
  body,
  media: { Item: body, needsNoCaption: true, hasTitle: true },
  startsWithPicture: always,
  hasNoVotes: true,
  isAllowedByDefault: true,
  createForm: { Form: CreateEventListingForm, isFullScreen: true },
  editForm: UpdateEventListing,
}
