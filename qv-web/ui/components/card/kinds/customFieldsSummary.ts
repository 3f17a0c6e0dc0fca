import { ChartIcon } from '../../../dsc/icons'
import { SurveyResultsCard, SurveyResultsPreview } from '../../quest/screens'
import type { CardKind } from '../cardKinds'

export const customFieldsSummary: CardKind = {
  icon: ChartIcon,
  body: SurveyResultsCard,
  hidesAuthor: true,
  hasNoEngagement: true,
  hasNoVotes: true,
  isAllowedByDefault: true,
  createForm: { Preview: SurveyResultsPreview },
}
