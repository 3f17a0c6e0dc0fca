import { logger } from 'qv-core/services/logger'
import { useState } from 'react'
import { isAnswered } from './answers'
import { getErrorMessage } from './errorMessages'
import type { Answers, ValidationError, ValidationSpec } from './formSchema'
import { findFailedValidations } from './validation'

const log = logger('FormValidation')

export interface CheckedQuestion {
  questionId: string
  validations?: ValidationSpec[]
}

/** What is wrong with the answers, by question id. A question that nobody answered is left alone. */
export function useValidation(getAnswers: () => Answers) {
  const [errors, setErrors] = useState<Record<string, ValidationError[]>>({})
  const tell = (questionId: string, found: ValidationError[]) => setErrors((others) => ({ ...others, [questionId]: found }))

  /** Gives the question back when something is wrong with its answer. */
  async function handleAnswerValidate({ questionId, validations = [] }: CheckedQuestion) {
    const answers = getAnswers()
    if (!validations.length || !isAnswered(answers, questionId)) return []
    try {
      const failed = await findFailedValidations(answers[questionId], validations, answers)
      // Somebody who types on isn't told about what stood there before.
      if (getAnswers()[questionId] !== answers[questionId]) return []
      tell(
        questionId,
        failed.map((validation) => ({ type: validation.type, message: getErrorMessage(validation) })),
      )
      return failed.length ? [questionId] : []
    } catch (error) {
      log.error(error)
      return []
    }
  }

  return { errors, handleAnswerValidate, clearErrors: (questionId: string) => tell(questionId, []) }
}
