import type { CardScreenProps } from '../card/screens'
import type { FormInputProps } from '../form/formSchema'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const OptimizeProfile = notBuiltYet<{ afterUpdate?: (() => void) | null }>('Your profile')
export const OptimizeCard = notBuiltYet<CardScreenProps>('Optimize')

/** An input of forms. */
export const AnswerCustomSurveyInput = notBuiltYet<FormInputProps>('Surveys')
