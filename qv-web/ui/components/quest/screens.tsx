// A road is a card whose `nodes` run from its last stop to its first. `road` says how it looks and where a stop leads,
// `questState.ts` what somebody sees of a quest and what comes next, `survey/questions.ts` what can be asked.
// Who teaches writes in `builder`. A road and a quest are a form of pages with a preview; courses, creations and surveys
// are cards like others (`lessonForms.tsx`). A stored question keeps its id through every edit, because the answers refer
// to it.

import { lazyScreen } from '../generic/lazyScreen'

export const RainbowRoadBuilder = lazyScreen(() => import('./builder/RainbowRoadBuilder'))
export const QuestSettingsEditor = lazyScreen(() => import('./builder/QuestSettingsEditor'))
const lessonForms = () => import('./builder/lessonForms')
export const CreateCourse = lazyScreen(async () => ({ default: (await lessonForms()).CreateCourse }))
export const CreateCreation = lazyScreen(async () => ({ default: (await lessonForms()).CreateCreation }))
export const CreateSurvey = lazyScreen(async () => ({ default: (await lessonForms()).CreateSurvey }))
export const EditCourse = lazyScreen(async () => ({ default: (await lessonForms()).EditCourse }))
export const EditCreation = lazyScreen(async () => ({ default: (await lessonForms()).EditCreation }))
export const EditSurvey = lazyScreen(async () => ({ default: (await lessonForms()).EditSurvey }))
export const CreateQuest = lazyScreen(() => import('./builder/CreateQuest'))

/** On the own profile. */
export const EarnedCredentials = lazyScreen(() => import('./EarnedCredentials'))

export const SurveyResultsCard = lazyScreen(() => import('./SurveyResultsCard'))
export const SurveyResultsPreview = lazyScreen(() => import('./SurveyResultsPreview'))
