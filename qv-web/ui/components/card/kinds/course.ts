import { BookIcon } from '../../../dsc/icons'
import { CreateCourse, EditCourse } from '../../quest/screens'
import type { CardKind } from '../cardKinds'
import { lesson } from './lesson'

export const course: CardKind = {
  ...lesson,
  icon: BookIcon,
  isAllowedByDefault: true,
  createForm: { Form: CreateCourse, isFullScreen: true },
  editForm: EditCourse,
}
