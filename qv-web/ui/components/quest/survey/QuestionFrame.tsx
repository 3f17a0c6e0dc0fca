import type { ReactNode } from 'react'
import './QuestionFrame.css'
import type { SurveyQuestion } from './questions'

interface QuestionProps {
  question: SurveyQuestion
  className?: string
  disabled?: boolean
}

export interface QuestionInputProps<Answer> extends QuestionProps {
  state: Answer
  setState(answer: Answer): void
  /** Told while something of the answer is still on its way. */
  setBusy?(isBusy: boolean): void
}

interface QuestionFrameProps extends QuestionProps {
  kind: string
  children: ReactNode
}

/** A question with its controls below it. */
export const QuestionFrame = ({ kind, question, className = '', children }: QuestionFrameProps) => (
  <section className={`survey-question ${kind} ${className}`.trimEnd()}>
    <p className="survey-prompt">{question.prompt}</p>
    {children}
  </section>
)
