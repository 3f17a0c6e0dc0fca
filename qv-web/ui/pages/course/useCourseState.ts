import { useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'
import { useStartOrResumeCourseMutation } from 'qv-core/graphql/quest/generated/mutations'
import { useUserCourseQuery } from 'qv-core/graphql/quest/generated/queries'
import { useEffect, useEffectEvent } from 'react'

interface CourseContext {
  url: string
  /** The quest, and the creation that is built in it. */
  questId?: string
  creationId?: string
}

/** A course and the user's progress, which starts on the first visit. */
export function useCourseState({ url, questId, creationId }: CourseContext) {
  const course = useSingleCardByURLQuery({ variables: { url } })
  const card = course.data?.cardByUrl
  const variables = { courseId: card?._id ?? '', questId: questId || null, creationId: creationId || null }
  const { data, error, refetch } = useUserCourseQuery({ variables, skip: !card })
  const [startCourse, start] = useStartOrResumeCourseMutation()
  const progress = data?.getUserCourse

  const isMissing = progress === null
  const startAndLoad = () => startCourse({ variables }).then(() => refetch())
  // `start.error` reports a failure.
  const startOnce = useEffectEvent(() => startAndLoad().catch(() => undefined))
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each course
  useEffect(() => {
    if (isMissing) startOnce()
  }, [isMissing, card?._id])

  return {
    card,
    progress,
    reload: () => course.refetch().catch(() => undefined),
    error: card ? (isMissing ? start.error : data ? undefined : error) : course.error,
    retry: card ? (isMissing ? startAndLoad : refetch) : course.refetch,
  }
}
