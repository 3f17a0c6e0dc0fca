import type { RainbowRoadFragment } from 'qv-core/graphql/card/generated/fragments'
import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { RainbowRoadForm } from '../navigation/rainbowRoadInput'

interface RainbowRoadBuilderProps {
  title: string
  buttonText: string
  showPreview?: boolean
  alwaysShowButton?: boolean
  /** The road that is changed. */
  rr?: RainbowRoadFragment
  onSubmit(form: RainbowRoadForm): void
}
export const RainbowRoadBuilder = notBuiltYet<RainbowRoadBuilderProps>('New rainbow road')

export const QuestSettingsEditor = notBuiltYet<{ card: RainbowRoadFragment }>('Quest settings')

/** On the own profile. */
export const EarnedCredentials = lazyScreen(() => import('./EarnedCredentials'))

export const SurveyResultsCard = lazyScreen(() => import('./SurveyResultsCard'))
export const SurveyResultsPreview = lazyScreen(() => import('./SurveyResultsPreview'))

export const RainbowRoadPage = lazyScreen(() => import('../../pages/rainbowRoad/RainbowRoadPage'))
export const QuestPage = lazyScreen(() => import('../../pages/quest/QuestPage'))
export const CoursePage = lazyScreen(() => import('../../pages/course/CoursePage'))
export const SurveyPage = lazyScreen(() => import('../../pages/survey/SurveyPage'))
export const CreationPage = lazyScreen(() => import('../../pages/creation/CreationPage'))
export const TreasuresPage = lazyScreen(() => import('../../pages/treasures/TreasuresPage'))
export const MyQuestsPage = lazyScreen(() => import('../../pages/treasures/MyQuestsPage'))
