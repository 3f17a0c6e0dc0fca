import { lazyScreen } from '../generic/lazyScreen'

export const OptimizeProfile = lazyScreen(() => import('./OptimizeProfile'))
export const OptimizeCard = lazyScreen(() => import('./OptimizeCard'))
/** Stands in the composer. */
export const OptimizeComposerCard = lazyScreen(() => import('./OptimizeComposerCard'))
export const GroupOptimizers = lazyScreen(() => import('./GroupOptimizers'))

/** An input of forms. */
export const AnswerCustomSurveyInput = lazyScreen(() => import('./AnswerCustomSurveyInput'))
