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

/** Validation errors by question id. Unanswered questions aren't validated. */
export function useValidation(getAnswers: () => Answers) {
  const [errors, setErrors] = useState<Record<string, ValidationError[]>>({})
  const setErrorsOf = (questionId: string, found: ValidationError[]) => setErrors((others) => ({ ...others, [questionId]: found }))

  /** Returns the question's id if its answer is invalid. */
  async function handleAnswerValidate({ questionId, validations = [] }: CheckedQuestion) {
    const answers = getAnswers()
    if (!validations.length || !isAnswered(answers, questionId)) return []
    try {
      const failed = await findFailedValidations(answers[questionId], validations, answers)
      // The answer changed during validation, so this result is outdated.
      if (getAnswers()[questionId] !== answers[questionId]) return []
      setErrorsOf(
        questionId,
        failed.map((validation) => ({ type: validation.type, message: getErrorMessage(validation) })),
      )
      return failed.length ? [questionId] : []
    } catch (error) {
      log.error(error)
      return []
    }
  }

  return { errors, handleAnswerValidate, clearErrors: (questionId: string) => setErrorsOf(questionId, []) }
}
