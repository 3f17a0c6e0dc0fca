import { ChartIcon } from '../../../dsc/icons'
import { CreateSurvey, EditSurvey } from '../../quest/screens'
import type { CardKind } from '../cardKinds'
import { lesson } from './lesson'

export const survey: CardKind = {
  ...lesson,
  icon: ChartIcon,
  createForm: { Form: CreateSurvey, isFullScreen: true },
  editForm: EditSurvey,
}
