import type { UserCourseFragment } from 'qv-core/graphql/quest/generated/fragments'
import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { type RefObject, useEffect, useRef, useState } from 'react'
import { type CourseLevel, type CourseStep, paginateSteps } from '../../components/quest/courseLevels'
import { CheckmarkIcon } from '../../dsc/icons'
import { Picture } from '../../dsc/image/Picture'

interface CourseCardLevelTasksProps {
  level: CourseLevel
  state: UserCourseFragment['currentState']
  isComplete: boolean
  /** Steps are counted from 0. */
  completeStep(step: number): void
}

/** The steps of a level, which are ticked one after the other. */
export function CourseCardLevelTasks({ level, state, isComplete, completeStep }: CourseCardLevelTasksProps) {
  const steps = level.steps ?? []
  const saved = isComplete ? steps.length : (state?.step ?? 0)
  /** The first step that the user has unticked. This isn't saved. */
  const [firstUnticked, setFirstUnticked] = useState<number>()
  const ticked = Math.min(saved, firstUnticked ?? saved)
  const currentItem = useRef<HTMLLIElement>(null)
  const previouslyTicked = useRef(ticked)
  useEffect(() => {
    // Don't scroll for steps that were already done when the page opened.
    if (previouslyTicked.current === ticked) return
    previouslyTicked.current = ticked
    currentItem.current?.scrollIntoView({ behavior: scrollBehavior(), block: 'center' })
  }, [ticked])

  function press(index: number) {
    if (index < ticked) return setFirstUnticked(index)
    setFirstUnticked(index + 1 < saved ? index + 1 : undefined)
    if (index + 1 > saved) completeStep(index)
  }

  let number = 0
  return (
    <section className="course-card-level-tasks">
      <h2>Click Task to Complete</h2>
      {paginateSteps(steps).map((page, index) => (
        <ol key={index} start={number + 1}>
          {page.map((step) => {
            const index = number++
            return (
              <CourseCardLevelTask
                key={index}
                step={step}
                isTicked={index < ticked}
                isLocked={index > ticked}
                press={() => press(index)}
                itemRef={index === Math.min(ticked, steps.length - 1) ? currentItem : undefined}
              />
            )
          })}
        </ol>
      ))}
    </section>
  )
}

interface CourseCardLevelTaskProps {
  step: CourseStep
  isTicked: boolean
  isLocked: boolean
  press(): void
  itemRef?: RefObject<HTMLLIElement | null>
}

const CourseCardLevelTask = ({ step, isTicked, isLocked, press, itemRef }: CourseCardLevelTaskProps) => (
  <li ref={itemRef} className={`course-card-level-task ${isLocked ? 'disabled' : ''}`.trimEnd()}>
    <button type="button" disabled={isLocked} aria-pressed={isTicked} onClick={press}>
      {step.useImage && step.image && <Picture url={step.image} disableLink />}
      <span className={`quest-check ${isTicked ? 'checked' : 'unchecked'}`}>
        <CheckmarkIcon strokeWidth={3} />
      </span>
      <span>{step.text}</span>
    </button>
  </li>
)
