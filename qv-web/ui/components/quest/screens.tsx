import type { CardBodyProps } from '../card/cardKinds'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { RainbowRoadForm } from '../navigation/rainbowRoadInput'

interface RainbowRoadBuilderProps {
  title: string
  buttonText: string
  showPreview: boolean
  onSubmit(form: RainbowRoadForm): void
}
export const RainbowRoadBuilder = notBuiltYet<RainbowRoadBuilderProps>('New rainbow road')

export const SurveyResultsCard = notBuiltYet<CardBodyProps>('Survey results')

export const RainbowRoadPage = notBuiltYet('Rainbow road')
export const QuestPage = notBuiltYet('Quest')
export const CoursePage = notBuiltYet('Course')
export const SurveyPage = notBuiltYet('Survey')
export const CreationPage = notBuiltYet('Creation')
export const TreasuresPage = notBuiltYet('Treasures')
export const MyQuestsPage = notBuiltYet('My quests')
