import { PencilIcon } from '../../../dsc/icons'
import { CreateCreation, EditCreation } from '../../quest/screens'
import type { CardKind } from '../cardKinds'
import { lesson } from './lesson'

export const creation: CardKind = {
  ...lesson,
  icon: PencilIcon,
  createForm: { Form: CreateCreation, isFullScreen: true },
  editForm: EditCreation,
}
