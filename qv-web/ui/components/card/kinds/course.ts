import { BookIcon } from '../../../dsc/icons'
import type { CardKind } from '../cardKinds'
import { lesson } from './lesson'

export const course: CardKind = {
  ...lesson,
  icon: BookIcon,
  isUsual: true,
  createForm: { isFullScreen: true },
  editForm: 'Edit course',
}
