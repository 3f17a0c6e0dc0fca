import { lazyScreen } from '../generic/lazyScreen'

export const RainbowRoadBuilder = lazyScreen(() => import('./builder/RainbowRoadBuilder'))
export const QuestSettingsEditor = lazyScreen(() => import('./builder/QuestSettingsEditor'))
export const CreateQuest = lazyScreen(() => import('./builder/CreateQuest'))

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
