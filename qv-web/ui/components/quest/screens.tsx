// A road is a card whose `nodes` are its stops, from the last to the first. `road` has its style and the links of its stops,
// `questState.ts` a user's progress and next step, and `survey/questions.ts` the types of questions.
// `builder` has the forms for authors. A road or quest is edited in a paged form with a preview; courses, creations and surveys are edited
// like other cards (`lessonForms.tsx`). A stored question keeps its id when it is edited, because answers refer to it.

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

/** Shown on the user's own profile. */
export const EarnedCredentials = lazyScreen(() => import('./EarnedCredentials'))

export const SurveyResultsCard = lazyScreen(() => import('./SurveyResultsCard'))
export const SurveyResultsPreview = lazyScreen(() => import('./SurveyResultsPreview'))
