import { createCtx } from 'qv-core/utilities/createCtx'
import type { KeyboardEvent, ReactNode } from 'react'
import type { Answers, FormClasses, QuestionSpec, ValidationError } from './formSchema'

/** What all questions of a form share. */
export interface FormContextValue {
  classes: FormClasses
  questionAnswers: Answers
  responseStore?: object
  validationErrors: Readonly<Record<string, ValidationError[]>>
  /** Replaces the usual error message. */
  renderError?(error: ValidationError, questionId: string): ReactNode
  /** Added to the label of a required question. */
  renderRequiredAsterisk?(): ReactNode
  onAnswerChange(question: QuestionSpec, value: unknown): void
  /** Sets an answer that doesn't count as an unsaved change. */
  onAnswerPrefill(question: QuestionSpec, value: unknown): void
  handleQuestionBlur(question: QuestionSpec): void
  onLoading(questionId: string, isLoading: boolean): void
  onKeyDown(event: KeyboardEvent): void
}

export const [useFormContext, FormContextProvider] = createCtx<FormContextValue>()
