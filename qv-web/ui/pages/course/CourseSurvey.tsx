import { useApolloClient } from '@apollo/client/react'
import type { SurveyPhase } from 'qv-core/graphql/generated/schemaTypes'
import type { UserCourseFragment } from 'qv-core/graphql/quest/generated/fragments'
import { UserCourse } from 'qv-core/graphql/quest/generated/queries'
import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useAction } from '../../components/generic/useAction'
import type { CourseLevel } from '../../components/quest/courseLevels'
import type { AnswerPair, SurveyAnswerDetail } from '../../components/quest/survey/answerDetails'
import { CourseCardQuestions } from '../../components/quest/survey/CourseCardQuestions'
import { useAnswersDraft } from '../../components/quest/survey/useAnswersDraft'
import type { useCourseActions } from './useCourseActions'

interface CourseSurveyProps extends Pick<ReturnType<typeof useCourseActions>, 'submitSurveyAnswers'> {
  phase: SurveyPhase
  level: CourseLevel | false
  progress: UserCourseFragment
  isCompleted: boolean
  submitText: string
  /** A question to confirm before the answers are sent. */
  confirm?: string
  leave(): void
  /** Called when the answers are saved, or were saved before. */
  onDone(): void
}

/** The questions before and after the tasks of a level. */
export function CourseSurvey(props: CourseSurveyProps) {
  const { phase, level, progress, isCompleted, submitText, confirm, leave, onDone, submitSurveyAnswers } = props
  const navigate = useNavigate()
  const client = useApolloClient()
  // The user may have answered on another device since they opened the course.
  useEffect(() => void client.refetchQueries({ include: [UserCourse] }), [client])
  const draft = useAnswersDraft(`${progress._id} ${phase}`)
  const [questions, answers] =
    phase === 'pre' ? ['preSurvey' as const, progress.preSurveyAnswers] : ['postSurvey' as const, progress.postSurveyAnswers]

  const [send, { isRunning }] = useAction(
    async (pairs: AnswerPair[], details: SurveyAnswerDetail[]) => {
      await submitSurveyAnswers(phase, pairs, details)
      draft.clear()
      onDone()
    },
    { confirm },
  )
  return (
    <CourseCardQuestions
      questions={level ? level[questions] : []}
      answers={answers ?? []}
      close={leave}
      goBack={() => navigate(-1)}
      disabled={isCompleted}
      isSending={isRunning}
      {...{ draft, submitText }}
      onSubmit={isCompleted ? onDone : send}
    />
  )
}
