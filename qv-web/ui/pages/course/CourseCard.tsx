import type { UserCourseFragment } from 'qv-core/graphql/quest/generated/fragments'
import { useEffect } from 'react'
import '../../components/quest/lessonPage.css'
import { type Course, CourseTab, isLevelCompleted } from '../../components/quest/courseLevels'
import { useGoBack } from '../../components/quest/useGoBack'
import { useConfirmation } from '../../dsc/overlay/useConfirmation'
import { useModal } from '../../dsc/overlay/useModal'
import './CourseCard.css'
import { CourseCardHeader } from './CourseCardHeader'
import { CourseCardLevelFooter } from './CourseCardLevelFooter'
import { CourseCardLevelSelect } from './CourseCardLevelSelect'
import { CourseCardLevelTasks } from './CourseCardLevelTasks'
import { CourseCardMaterials } from './CourseCardMaterials'
import { CourseCardTabButtons } from './CourseCardTabButtons'
import { CourseSurvey } from './CourseSurvey'
import { LevelAlreadyCompleteModal } from './completionDialogs'
import { COMPLETION_OPTIONS, COMPLETION_TYPES, type CourseActionsProps, useCourseActions } from './useCourseActions'
import { useCoursePosition } from './useCoursePosition'

interface CourseCardProps extends Pick<CourseActionsProps, 'reload'> {
  card: Course
  progress: UserCourseFragment
  questId: string
  creationId: string
}

/** A course on one screen: its overview, levels and materials, and the tasks and questions of each level. */
export function CourseCard({ card, progress, reload, questId, creationId }: CourseCardProps) {
  const { currentState } = progress
  const levels = card.courseItems?.levels ?? []
  const { tab, page, survey, activeLevel, activeLevelIndex: index, goTo, pathTo } = useCoursePosition(levels)
  const goBack = useGoBack()
  const confirm = useConfirmation()
  const { newModal } = useModal(COMPLETION_TYPES)
  const context = { questId, creationId }
  const { submitSurveyAnswers, completeStep, finishLevel } = useCourseActions({ card, progress, reload, goBack, goTo, ...context })

  // Levels that don't exist or aren't open yet redirect to the overview.
  const isInvalid = (tab === CourseTab.Level || tab === CourseTab.Survey) && (!activeLevel || index + 1 > (currentState?.level ?? 1))
  // biome-ignore lint/correctness/useExhaustiveDependencies: only if the position is invalid
  useEffect(() => {
    if (isInvalid) goTo({ tab: CourseTab.Activity, page: 0 }, true)
  }, [isInvalid])

  const isCompleted = isLevelCompleted(index, currentState)
  const leave = () => confirm('Are you sure want to leave this activity?', goBack)

  function startLevel(number: number) {
    const hasQuestions = Boolean(levels[number - 1]?.preSurvey?.length)
    goTo(hasQuestions ? { tab: CourseTab.Survey, survey: 'pre', page: number } : { tab: CourseTab.Level, page: number })
  }
  function endTasks() {
    if (activeLevel && activeLevel.postSurvey?.length) goTo({ tab: CourseTab.Survey, survey: 'post' })
    else if (isCompleted) showReward()
    else finishLevel(index + 1)
  }
  function showReward() {
    const resource = activeLevel ? activeLevel.resource : undefined
    newModal(<LevelAlreadyCompleteModal {...{ goBack, questId, creationId, resource }} />, COMPLETION_OPTIONS)
    goTo({ tab: CourseTab.Activity })
  }

  const surveyProps = { level: activeLevel, progress, isCompleted, leave, submitSurveyAnswers }
  return (
    <article className={`lesson-page course-card ${tab === CourseTab.Level ? 'course-card-level-container' : ''}`.trimEnd()}>
      <CourseCardHeader {...{ card, tab }} level={activeLevel} number={index + 1} />
      {(tab === CourseTab.Activity || tab === CourseTab.Materials) && <CourseCardTabButtons {...{ tab, pathTo, goBack }} />}
      <div className="circles" />
      {tab === CourseTab.Activity && (
        <CourseCardLevelSelect {...{ card, currentState, page, startLevel }} onPage={(next) => goTo({ page: next })} />
      )}
      {tab === CourseTab.Materials && <CourseCardMaterials materials={card.courseItems?.materials} />}
      {tab === CourseTab.Level && activeLevel && (
        <>
          <CourseCardLevelTasks
            key={index}
            level={activeLevel}
            state={currentState}
            isComplete={isCompleted}
            completeStep={(step) => completeStep(step, index)}
          />
          <CourseCardLevelFooter
            canFinish={isCompleted || (activeLevel.steps?.length ?? 0) <= (currentState?.step ?? 0)}
            finish={endTasks}
            leave={leave}
          />
        </>
      )}
      {tab === CourseTab.Survey && survey === 'pre' && (
        <CourseSurvey key="pre" {...surveyProps} phase="pre" submitText="Next" onDone={() => goTo({ tab: CourseTab.Level })} />
      )}
      {tab === CourseTab.Survey && survey === 'post' && (
        <CourseSurvey
          key="post"
          {...surveyProps}
          phase="post"
          submitText="Submit"
          confirm="Are you sure you want to submit your answers?"
          onDone={() => (isCompleted ? showReward() : finishLevel(index + 1))}
        />
      )}
    </article>
  )
}
