import type { QuestionAndAnswerInput, SurveyPhase, SurveyQuestion } from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'

/** An answer to one question of a survey, on a quest or in a course. */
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

/** The surveys of a quest, or those before or after the levels of a course. */
export type Survey = { questId: string } | { userCourseId: string; position: SurveyPhase }

/** Stores the answers, except to questions that were removed in the meantime. Without `replace`, earlier answers stay. */
export function saveAnswers(
  survey: Survey,
  questions: readonly SurveyQuestion[],
  sent: readonly QuestionAndAnswerInput[],
  replace: boolean,
): SurveyAnswerRecord[] {
  const questionIds = new Set(questions.map(({ _id }) => _id))
  return sent.flatMap(({ questionId, answer }) => {
    if (!questionIds.has(questionId)) return []
    const _id = [...Object.values(survey), questionId].join(':')
    const existing = surveyAnswers.get(_id)
    if (existing) return replace ? surveyAnswers.update(_id, { answer: answer ?? null }) : existing
    return surveyAnswers.insert({ _id, ...survey, questionId, answer })
  })
}
