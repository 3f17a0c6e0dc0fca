import type { QuestionAndAnswerInput, SurveyPhase, SurveyQuestion } from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'

/** The answer to one question, given on a quest or in a survey of a course. */
interface SurveyAnswerRecord extends Stored {
  questId?: string
  userCourseId?: string
  position?: SurveyPhase
  questionId: string
  answer: unknown
}
export const surveyAnswers = new Collection<SurveyAnswerRecord>('surveyAnswers', {
  questId: 'questId',
  userCourseId: 'userCourseId',
  position: 'position',
})

/** What was answered: on a quest, or before or after the levels of a course. */
export type Survey = { questId: string } | { userCourseId: string; position: SurveyPhase }

/**
 * Stores the answers to these questions. One that its author has taken away meanwhile holds up none of the others. Without
 * `replace` an earlier answer to the same question stays.
 */
export function saveAnswers(
  survey: Survey,
  questions: readonly SurveyQuestion[],
  sent: readonly QuestionAndAnswerInput[],
  replace: boolean,
): SurveyAnswerRecord[] {
  const asked = new Set(questions.map(({ _id }) => _id))
  return sent.flatMap(({ questionId, answer }) => {
    if (!asked.has(questionId)) return []
    const _id = [...Object.values(survey), questionId].join(':')
    const known = surveyAnswers.get(_id)
    if (known) return replace ? surveyAnswers.update(_id, { answer: answer ?? null }) : known
    return surveyAnswers.insert({ _id, ...survey, questionId, answer })
  })
}
