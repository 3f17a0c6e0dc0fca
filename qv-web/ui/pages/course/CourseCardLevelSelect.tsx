import type { UserCourseFragment } from 'qv-core/graphql/quest/generated/fragments'
import { type Course, type CourseLevel, isLevelCompleted } from '../../components/quest/courseLevels'
import { ResourceIcon } from '../../components/quest/ResourceIcon'
import { LEVEL_REWARD, SKILL_RESOURCES } from '../../components/quest/skillResources'
import { useCarousel } from '../../components/quest/useCarousel'
import { HorizontalNavFooter } from '../../dsc/pager/HorizontalNavFooter'
import { HorizontalNavHeader } from '../../dsc/pager/HorizontalNavHeader'
import { CourseCardOverview } from './CourseCardOverview'

interface CourseCardLevelSelectProps {
  card: Course
  currentState: UserCourseFragment['currentState']
  /** The page in the URL, and a function to change it. */
  page: number
  onPage(page: number): void
  startLevel(number: number): void
}

/** The overview, followed by all levels that are open so far. */
export function CourseCardLevelSelect({ card, currentState, page, onPage, startLevel }: CourseCardLevelSelectProps) {
  const levels = card.courseItems?.levels ?? []
  const reached = Math.min(currentState?.level ?? 1, levels.length)
  const { strip, shown, scrollTo } = useCarousel<HTMLDivElement>(Math.min(page, reached), onPage)
  const isReview = isLevelCompleted(shown - 1, currentState)
  return (
    <section className="course-card-level-select">
      <HorizontalNavHeader currentPage={shown} pages={[false, ...levels.map(() => false)]} />
      <div ref={strip} className="carousel course-strip">
        <CourseCardOverview card={card} currentState={currentState} isShown={shown === 0} />
        {levels.slice(0, reached).map((level, index) => (
          <CourseCardLevelDescription
            key={index}
            level={level}
            number={index + 1}
            isCompleted={isLevelCompleted(index, currentState)}
            isShown={shown === index + 1}
          />
        ))}
      </div>
      <HorizontalNavFooter
        className="level-select-footer"
        currentPage={shown}
        // The overview only has a button if there is a level to continue with.
        pages={[levels.length > 0, ...levels.map(() => true)]}
        showArrows={shown > 0}
        canGoForward={shown < reached}
        goBack={() => scrollTo(shown - 1)}
        goForward={() => scrollTo(shown + 1)}
        mainAction={() => (shown === 0 ? scrollTo(1) : startLevel(shown))}
        buttonText={shown === 0 ? 'Next' : isReview ? 'Review' : 'Start'}
      />
    </section>
  )
}

interface CourseCardLevelDescriptionProps {
  level: CourseLevel
  number: number
  isCompleted: boolean
  isShown: boolean
}

const CourseCardLevelDescription = ({ level, number, isCompleted, isShown }: CourseCardLevelDescriptionProps) => (
  <article className="course-card-level-description" inert={!isShown}>
    <h2>Level {number}</h2>
    {level.resource && (
      <>
        <p>
          {isCompleted ? 'You earned' : 'Earn'} {SKILL_RESOURCES[level.resource].adjective} skill resources
        </p>
        <ResourceIcon type={level.resource} quantity={LEVEL_REWARD} checked={isCompleted} />
      </>
    )}
    <h3>{level.title}</h3>
  </article>
)
