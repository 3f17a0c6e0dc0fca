// The questions of a group or of the platform are a list of `CustomSignupField`, edited in `group/customSignup`. People answer them at the
// sign-up (`account/customStep`) and later here. `UserOptimizers` gets the stored answers, and a function that saves the answers to one
// survey. A question gets its id when it is first saved and keeps it, because answers refer to it. The answers are compared in
// `server/recommendation/match.ts`.

import { lazyScreen } from '../generic/lazyScreen'

export const OptimizeProfile = lazyScreen(() => import('./OptimizeProfile'))
export const OptimizeCard = lazyScreen(() => import('./OptimizeCard'))
export const OptimizeComposerCard = lazyScreen(() => import('./OptimizeComposerCard'))
export const GroupOptimizers = lazyScreen(() => import('./GroupOptimizers'))

/** An input for `FormGenerator`: surveys about the group that the form creates or edits. */
export const AnswerCustomSurveyInput = lazyScreen(() => import('./AnswerCustomSurveyInput'))
