import type { SurveyPhase } from 'qv-core/graphql/generated/schemaTypes'
import type { UserCourseFragment } from 'qv-core/graphql/quest/generated/fragments'
import { useNavigate } from 'react-router'
import type { CourseLevel } from '../../components/quest/courseLevels'
import { CourseCardQuestions } from '../../components/quest/survey/CourseCardQuestions'
import type { QuestionsProps } from '../../components/quest/survey/QuestionPager'
import { useDraft } from '../../components/quest/survey/useDraft'
import { useConfirmation } from '../../dsc/overlay/useConfirmation'
import type { useCourseActions } from './useCourseActions'

interface CourseSurveyProps extends Pick<ReturnType<typeof useCourseActions>, 'submitSurveyAnswers'> {
  phase: SurveyPhase
  level: CourseLevel | false
  progress: UserCourseFragment
  isCompleted: boolean
  submitText: string
  /** Asked before the answers are sent. */
  question?: string
  leave(): void
  /** Called when the answers are saved, or stand already. */
  onDone(): void
  sayFailure(error: unknown): void
}

/** What is asked before and after the tasks of a level. */
export function CourseSurvey(props: CourseSurveyProps) {
  const { phase, level, progress, isCompleted, submitText, question, leave, onDone, submitSurveyAnswers, sayFailure } = props
  const navigate = useNavigate()
  const confirm = useConfirmation({ className: 'tamberly-confirmation' })
  const draft = useDraft(`${progress._id} ${phase}`)
  const [questions, answers] =
    phase === 'pre' ? ['preSurvey' as const, progress.preSurveyAnswers] : ['postSurvey' as const, progress.postSurveyAnswers]

  const submit: QuestionsProps['onSubmit'] = (pairs, details) => {
    const send = () =>
      submitSurveyAnswers(phase, pairs, details)
        .then(() => {
          draft.clear()
          onDone()
        })
        .catch(sayFailure)
    if (isCompleted) onDone()
    else if (question) confirm(question, send)
    else send()
  }
  return (
    <CourseCardQuestions
      questions={level ? level[questions] : []}
      answers={answers ?? []}
      close={leave}
      goBack={() => navigate(-1)}
      disabled={isCompleted}
      {...{ draft, submitText }}
      onSubmit={submit}
    />
  )
}
