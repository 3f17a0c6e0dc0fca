import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import type { ContentCard } from '../card/contentCard'
import type { CourseLevel } from './courseLevels'
import { ResourceIcon } from './ResourceIcon'
import { LEVEL_REWARD } from './skillResources'

interface CourseSlideProps {
  course: NonNullable<NonNullable<ContentCard['creationItems']>['course']>
  level: Pick<CourseLevel, 'media' | 'resource'>
  isShown: boolean
}

/** The next level of a course, on a small card. */
export function CourseSlide({ course, level, isShown }: CourseSlideProps) {
  const { duration, ageGroup, people } = course.courseItems ?? {}
  const [src, srcSet] = getBackgroundImageSet(
    level.media || course.media?.thumb || course.media?.icon || getDefaultCoverImage(course.title),
    400,
  )
  return (
    <article className={`mini-course-card ${isShown ? 'shown' : ''}`.trimEnd()}>
      <ImageSetBackground src={src} srcSet={srcSet} className="mini-course-picture">
        {level.resource && <ResourceIcon type={level.resource} quantity={LEVEL_REWARD} />}
      </ImageSetBackground>
      <h2>{course.title}</h2>
      {duration && <p>{duration.join('-')} MIN</p>}
      {ageGroup && <p>AGE {ageGroup.join('-')}</p>}
      {people && <p>{people} PLAYERS</p>}
    </article>
  )
}
