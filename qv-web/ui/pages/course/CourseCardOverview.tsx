import type { UserCourseFragment } from 'qv-core/graphql/quest/generated/fragments'
import { type Course, formatAgeRange, formatDuration, isLevelCompleted } from '../../components/quest/courseLevels'
import { ResourceIcon } from '../../components/quest/ResourceIcon'
import { LEVEL_REWARD } from '../../components/quest/skillResources'

interface CourseCardOverviewProps {
  card: Course
  currentState: UserCourseFragment['currentState']
  isShown: boolean
}

/** The subject of a course, who it is for, and its rewards. */
export function CourseCardOverview({ card, currentState, isShown }: CourseCardOverviewProps) {
  const { ageGroup, duration, people, levels } = card.courseItems ?? {}
  const facts = [`Age ${formatAgeRange(ageGroup ?? [0, 3])}`, `${formatDuration(duration ?? [0, 15])} minutes`]
  if (people) facts.push(`${people} Players`)
  return (
    <article className="course-card-overview" inert={!isShown}>
      <p className="course-card-description">{facts.join(' • ')}</p>
      {card.body && <h2>{card.body}</h2>}
      <p>{card.description}</p>
      <div className="course-resources">
        {levels?.map(
          ({ resource }, index) =>
            resource && (
              <ResourceIcon key={index} type={resource} quantity={LEVEL_REWARD} checked={isLevelCompleted(index, currentState)} />
            ),
        )}
      </div>
    </article>
  )
}
