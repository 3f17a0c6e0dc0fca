import { CreateDynamicCardForm } from '../../composer/screens'
import { memberScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'

export const dynamic: CardKind = {
  isMenuForEditors: true,
  body: memberScreen(() => import('../bodies/DynamicCard')),
  hasNoAuthorLine: true,
  isUsual: true,
  createForm: { Form: CreateDynamicCardForm },
}
