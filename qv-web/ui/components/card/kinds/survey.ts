import { ChartIcon } from '../../../dsc/icons'
import type { CardKind } from '../cardKinds'
import { lesson } from './lesson'

export const survey: CardKind = {
  ...lesson,
  icon: ChartIcon,
  createForm: { isFullScreen: true },
  editForm: 'Edit survey',
}
