import type { ReactNode } from 'react'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { Picture } from '../../../dsc/image/Picture'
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
}

interface QuestionFrameProps extends QuestionProps {
  kind: string
  children: ReactNode
}

/** The text of a question with its picture. */
export const Prompt = ({ question: { prompt, useImage, image } }: Pick<QuestionProps, 'question'>) => (
  <>
    {useImage && <Picture url={image || getDefaultCoverImage(prompt)} className="survey-prompt-picture" disableLink />}
    <p className="survey-prompt">{prompt}</p>
  </>
)

/** A question with its input below. */
export const QuestionFrame = ({ kind, question, className = '', children }: QuestionFrameProps) => (
  <section className={`survey-question ${kind} ${className}`.trimEnd()}>
    <Prompt question={question} />
    {children}
  </section>
)
