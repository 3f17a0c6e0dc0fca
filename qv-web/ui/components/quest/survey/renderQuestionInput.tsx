import type { ComponentType, ReactNode } from 'react'
import { SurveyQuestionEmotionalSlider, SurveyQuestionMultipleChoice, SurveyQuestionNumericSlider } from './choiceInputs'
import { SurveyQuestionImage, SurveyQuestionImageOrText } from './imageInputs'
import type { QuestionInputProps } from './QuestionFrame'
import { defaultAnswer, type SurveyQuestion } from './questions'
import { SurveyQuestionLongAnswer, SurveyQuestionShortAnswer, SurveyQuestionThreeBox } from './textInputs'

// biome-ignore lint/suspicious/noExplicitAny: each input has its own type of answer
const INPUTS: Record<string, ComponentType<QuestionInputProps<any>>> = {
  'Text ShortAnswer': SurveyQuestionShortAnswer,
  'Text LongAnswer': SurveyQuestionLongAnswer,
  'Text ThreeBoxAnswer': SurveyQuestionThreeBox,
  'Slider Emotional': SurveyQuestionEmotionalSlider,
  'Slider Numeric': SurveyQuestionNumericSlider,
  Image: SurveyQuestionImage,
  ImageOrText: SurveyQuestionImageOrText,
  MultipleChoice: SurveyQuestionMultipleChoice,
}

const kindOf = (answer: unknown) => (Array.isArray(answer) ? 'list' : typeof answer)

/** The input for a question. An answer of another type, from before the question was edited, counts as none. */
export function renderQuestionInput(
  question: SurveyQuestion,
  answer: unknown,
  setAnswer: (answer: unknown) => void,
  disabled = false,
): ReactNode {
  const Input = INPUTS[`${question.type} ${question.subtype}`] ?? INPUTS[question.type ?? '']
  if (!Input) return null
  const emptyAnswer = defaultAnswer(question)
  const state = answer !== null && kindOf(answer) === kindOf(emptyAnswer) ? answer : emptyAnswer
  return <Input {...{ question, state, disabled }} setState={setAnswer} />
}
