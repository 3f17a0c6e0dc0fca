import { useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'
import { useStartOrResumeCourseMutation } from 'qv-core/graphql/quest/generated/mutations'
import { useUserCourseQuery } from 'qv-core/graphql/quest/generated/queries'
import { logger } from 'qv-core/services/logger'
import { useEffect } from 'react'

const log = logger('useCourseState')

interface CoursePlace {
  url: string
  /** The quest, and what is built on it. */
  questId?: string
  creationId?: string
}

/** A course and the current user's progress, begun with the first visit. */
export function useCourseState({ url, questId, creationId }: CoursePlace) {
  const course = useSingleCardByURLQuery({ variables: { url } })
  const card = course.data?.cardByUrl
  const variables = { courseId: card?._id ?? '', questId: questId || null, creationId: creationId || null }
  const { data, error, refetch } = useUserCourseQuery({
    variables,
    skip: !card,
    fetchPolicy: 'cache-and-network',
    nextFetchPolicy: 'cache-first',
  })
  const [startCourse, start] = useStartOrResumeCourseMutation()
  const progress = data?.getUserCourse

  const isMissing = progress === null
  // biome-ignore lint/correctness/useExhaustiveDependencies: started once for each course that isn't begun yet
  useEffect(() => {
    if (!isMissing) return
    startCourse({ variables })
      .then(() => refetch())
      .catch((error) => log.warn('The course could not be started', error))
  }, [isMissing, card?._id])

  const isGone = Boolean(course.data && !card) || Boolean(course.error ?? (!data && error) ?? start.error)
  return { card, progress, isGone }
}
