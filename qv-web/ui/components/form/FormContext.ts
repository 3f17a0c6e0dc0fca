import { createCtx } from 'qv-core/utilities/createCtx'
import type { KeyboardEvent, ReactNode } from 'react'
import type { Answers, FormClasses, QuestionSpec, ValidationError } from './formSchema'

/** What every question of a form knows of it. */
export interface FormContextValue {
  classes: FormClasses
  questionAnswers: Answers
  responseStore?: object
  validationErrors: Readonly<Record<string, ValidationError[]>>
  /** What is shown for one error in place of the usual line. */
  renderError?(error: ValidationError, questionId: string): ReactNode
  /** What is added to the label of a required question. */
  renderRequiredAsterisk?(): ReactNode
  onAnswerChange(question: QuestionSpec, value: unknown): void
  /** Takes an answer that wouldn't be lost. */
  onAnswerPrefill(question: QuestionSpec, value: unknown): void
  handleQuestionBlur(question: QuestionSpec): void
  onLoading(questionId: string, isLoading: boolean): void
  onKeyDown(event: KeyboardEvent): void
}

export const [useFormContext, FormContextProvider] = createCtx<FormContextValue>()
