import { LocationPinIcon } from '../../../dsc/icons'
import { CreateMapForm } from '../../composer/screens'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'

const MapCardBody = lazyScreen(() => import('../bodies/MapCardBody'))

export const map: CardKind = {
  icon: LocationPinIcon,
  body: MapCardBody,
  hasNoAuthorLine: true,
  isAllowedByDefault: true,
  createForm: { Form: CreateMapForm, Preview: MapCardBody },
}
