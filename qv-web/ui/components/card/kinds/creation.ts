import { PencilIcon } from '../../../dsc/icons'
import type { CardKind } from '../cardKinds'
import { lesson } from './lesson'

export const creation: CardKind = {
  ...lesson,
  icon: PencilIcon,
  createForm: { isFullScreen: true },
  editForm: 'Edit creation',
}
