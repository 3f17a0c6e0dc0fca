// What a group or the platform asks is a list of `CustomSignupField`, built in `group/customSignup`. People answer at the
// sign-up (`account/customStep`) and later here: whoever answers hands `UserOptimizers` the stored answers and a way to
// save one set.
// A question gets its id at its first save and keeps it, because the answers refer to it. How they are compared says
// `server/recommendation/match.ts`.

import { lazyScreen } from '../generic/lazyScreen'

export const OptimizeProfile = lazyScreen(() => import('./OptimizeProfile'))
export const OptimizeCard = lazyScreen(() => import('./OptimizeCard'))
/** Stands in the composer. */
export const OptimizeComposerCard = lazyScreen(() => import('./OptimizeComposerCard'))
export const GroupOptimizers = lazyScreen(() => import('./GroupOptimizers'))

/** An input of forms. */
export const AnswerCustomSurveyInput = lazyScreen(() => import('./AnswerCustomSurveyInput'))
