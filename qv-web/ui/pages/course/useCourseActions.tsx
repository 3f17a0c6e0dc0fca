import type { SurveyPhase } from 'qv-core/graphql/generated/schemaTypes'
import type { UserCourseFragment } from 'qv-core/graphql/quest/generated/fragments'
import {
  useAddOrUpdateCourseSurveyAnswersMutation,
  useCompleteCourseLevelMutation,
  useCompleteCourseMutation,
  useCompleteCourseStepMutation,
} from 'qv-core/graphql/quest/generated/mutations'
import { QuestById, UserCourse } from 'qv-core/graphql/quest/generated/queries'
import { playChime } from 'qv-core/services/chime'
import { useTrackEvent } from 'qv-core/services/events'
import { useLoadingTimer } from 'qv-core/utilities/timers'
import { use } from 'react'
import { useAction } from '../../components/generic/useAction'
import { type Course, CourseTab, isLevelCompleted } from '../../components/quest/courseLevels'
import { type AnswerPair, type SurveyAnswerDetail, toSubmitEvent } from '../../components/quest/survey/answerDetails'
import type { OpenedModal } from '../../dsc/overlay/ModalStackProvider'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { CompletionLoadingModal, LevelCompleteModal } from './completionDialogs'
import type { CoursePosition } from './useCoursePosition'

export const COMPLETION_TYPES = { desktop: ModalType.Center, mobile: ModalType.FullScreen }
export const COMPLETION_OPTIONS = { hideButton: true, sectionClassName: 'full-screen-modal-transparent-bg' }

export interface CourseActionsProps {
  card: Course
  progress: UserCourseFragment
  /** Refetches the course, as its author may have changed it since it was opened. */
  reload(): Promise<unknown>
  goBack(): void
  goTo(position: Partial<CoursePosition>): void
  questId: string
  creationId: string
}

/** The user's actions in a course. They save the progress, and show what comes next. */
export function useCourseActions({ card, progress, reload, goBack, goTo, questId, creationId }: CourseActionsProps) {
  const { newModal } = useModal(COMPLETION_TYPES)
  const { trackEvent } = useTrackEvent()
  const { showToast } = use(ToastContext)
  const showLoaderWhile = useLevelLoader()
  const quest = questId ? [QuestById] : []
  const [saveAnswers] = useAddOrUpdateCourseSurveyAnswersMutation({ refetchQueries: [UserCourse], awaitRefetchQueries: true })
  const [saveStep] = useCompleteCourseStepMutation()
  const [saveLevel] = useCompleteCourseLevelMutation({ refetchQueries: quest, awaitRefetchQueries: true })
  const [saveCourse] = useCompleteCourseMutation({ refetchQueries: quest, awaitRefetchQueries: true })

  const { _id: userCourseId, currentState } = progress
  const courseId = card._id
  const levels = card.courseItems?.levels ?? []

  async function submitSurveyAnswers(position: SurveyPhase, questionAndAnswers: AnswerPair[], details: SurveyAnswerDetail[]) {
    await saveAnswers({ variables: { input: { userCourseId, position, questionAndAnswers } } })
    for (const detail of details) trackEvent({ ...toSubmitEvent(detail, `${card.title} ${position}-survey`), courseId })
    trackEvent({ type: position === 'pre' ? 'PreSurvey Completion' : 'PostSurvey Completion', courseId })
  }

  /** Steps and levels are counted from 0. */
  const [completeStep] = useAction((step: number, level: number) => {
    if (isLevelCompleted(level, currentState)) return
    const state = { __typename: 'UserCourseState' as const, level: currentState?.level ?? 1, step: step + 1 }
    return saveStep({
      variables: { userCourseId, level, step, stepId: levels[level]?.steps?.[step]?._id },
      optimisticResponse: { completeCourseStep: { ...progress, currentState: state } },
    }).finally(reload)
  })

  /** Resolves to the number of the next level, if there is one. */
  async function saveFinishedLevel(number: number) {
    trackEvent({ type: 'Level Completion', courseId, level: String(number) })
    const variables = { userCourseId, level: number, levelId: levels[number - 1]?._id }
    const { data } = await saveLevel({ variables }).finally(reload)
    if (!data?.completeCourseLevel?.isCompleted) return data?.completeCourseLevel?.currentState?.level
    await saveCourse({ variables: { userCourseId } })
    trackEvent({ type: 'Course Completion', courseId })
  }

  /** Levels are counted from 1. A level that was finished before isn't saved again. */
  const [finishLevel] = useAction(async (number: number) => {
    if (number < (currentState?.level ?? 0)) return
    const saving = saveFinishedLevel(number)
    await showLoaderWhile(saving)
    if (questId && creationId) {
      const resource = levels[number - 1]?.resource
      newModal(<LevelCompleteModal {...{ goBack, questId, creationId, resource }} />, COMPLETION_OPTIONS)
      return goTo({ tab: CourseTab.Activity })
    }
    playChime()
    showToast('Great Job!', null, 3000)
    const next = await saving
    if (next) goTo({ tab: CourseTab.Activity, page: next })
    else goBack()
  })

  return { submitSurveyAnswers, completeStep, finishLevel }
}

/** Covers the screen while a level is being saved, if that takes a moment. */
function useLevelLoader() {
  const { newModal } = useModal(COMPLETION_TYPES)
  const runWithLoader = useLoadingTimer()
  return (work: Promise<unknown>) =>
    new Promise<void>((resolve, reject) => {
      let cover: OpenedModal | undefined
      function show() {
        cover = newModal(<CompletionLoadingModal message="Finishing Level" />, COMPLETION_OPTIONS)
      }
      function finishLoading(error?: unknown) {
        cover?.close()
        if (error) reject(error)
        else resolve()
      }
      runWithLoader<unknown>((onFinish) => work.then(() => onFinish(undefined), onFinish), show, finishLoading)
    })
}
