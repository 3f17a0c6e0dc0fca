import { getSessionToken } from 'qv-core/client/sessionToken'
import { useTrackEvent } from 'qv-core/services/events'
import { useEffect } from 'react'
import { useLocation, useParams } from 'react-router'
import { getNotice } from '../../components/quest/getNotice'
import { LoginInvitation } from '../../components/quest/LoginInvitation'
import { getSingleParam } from '../../components/quest/useGoBack'
import { TamberlyLoader } from '../../components/questEdition/TamberlyLoader'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { CourseCard } from './CourseCard'
import { useCourseState } from './useCourseState'

/** A course, taken by itself or for a creation in a quest. */
export default function CoursePage() {
  const { url = '' } = useParams()
  const { search } = useLocation()
  if (getSessionToken() === null) return <LoginInvitation url={url} />
  const context = { questId: getSingleParam('quest', search), creationId: getSingleParam('creation', search) }
  return <CourseCardContainer key={url} url={url} {...context} />
}

interface CourseCardContainerProps {
  url: string
  questId: string
  creationId: string
}

function CourseCardContainer(props: CourseCardContainerProps) {
  const { card, progress, reload, error, retry } = useCourseState(props)
  const { trackEvent } = useTrackEvent()
  const courseId = card?._id
  useEffect(() => {
    if (courseId) trackEvent({ type: 'Course View', courseId })
  }, [courseId, trackEvent])

  const notice = getNotice(card)
  if (notice) return notice
  if (error) return <LoadFailure error={error} retry={retry} />
  if (!card || !progress) return <TamberlyLoader />
  return <CourseCard {...{ card, progress, reload }} questId={props.questId} creationId={props.creationId} />
}
