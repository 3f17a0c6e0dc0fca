import { SurveyQuestionType } from 'qv-core/graphql/generated/schemaTypes'
import type { TrackedEvent } from 'qv-core/services/events'
import type { SurveyQuestion } from './questions'

/** When a question was last shown. */
export interface Timing {
  timeStarted?: Date
  timeFinished?: Date
}

export interface SurveyAnswerDetail extends Timing {
  question: SurveyQuestion
  answer: unknown
  /** Only set for multiple-choice questions. */
  correct?: boolean
}

export interface AnswerPair {
  questionId: string
  answer: unknown
}

export const getAnswerPairs = (questions: readonly SurveyQuestion[], answers: readonly unknown[]): AnswerPair[] =>
  questions.map(({ _id }, index) => ({ questionId: _id ?? '', answer: answers[index] }))

export const getAnswerDetails = (questions: readonly SurveyQuestion[], answers: readonly unknown[], timings: readonly Timing[]) =>
  questions.map(
    (question, index): SurveyAnswerDetail => ({
      ...timings[index],
      question,
      answer: answers[index],
      correct: question.type === SurveyQuestionType.MultipleChoice ? answers[index] === question.correctAnswer : undefined,
    }),
  )

export function toSubmitEvent(
  { question, answer, correct, timeStarted, timeFinished }: SurveyAnswerDetail,
  activity: string,
): TrackedEvent {
  const { _id, type, skill } = question
  return {
    type: 'Question Submit',
    questionId: _id ?? '',
    questionType: type ?? '',
    skillAddressed: skill ?? '',
    correct: correct === undefined ? '' : String(correct),
    activity,
    answer: JSON.stringify(answer),
    timeStarted: timeStarted?.toISOString() ?? '',
    timeFinished: timeFinished?.toISOString() ?? '',
    duration: timeStarted && timeFinished ? timeFinished.getTime() - timeStarted.getTime() : 0,
  }
}
