import { CreateDynamicCardForm } from '../../composer/screens'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'

export const dynamic: CardKind = {
  isMenuForEditors: true,
  body: lazyScreen(() => import('../bodies/DynamicCard')),
  isUsual: true,
  createForm: { Form: CreateDynamicCardForm },
}
