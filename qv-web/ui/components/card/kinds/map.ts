import { LocationPinIcon } from '../../../dsc/icons'
import { CreateMapForm } from '../../composer/screens'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'

export const map: CardKind = {
  icon: LocationPinIcon,
  body: lazyScreen(() => import('../bodies/MapCardBody')),
  isUsual: true,
  createForm: { Form: CreateMapForm },
}
