import { CreateDynamicCardForm } from '../../composer/screens'
import { preloadedScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'

export const dynamic: CardKind = {
  isMenuForEditors: true,
  body: preloadedScreen(() => import('../bodies/DynamicCard')),
  hasNoAuthorLine: true,
  isAllowedByDefault: true,
  createForm: { Form: CreateDynamicCardForm },
}
