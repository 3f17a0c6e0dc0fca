import { useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'
import { useQuestByIdQuery } from 'qv-core/graphql/quest/generated/queries'
import { useTrackEvent } from 'qv-core/services/events'
import { useEffect } from 'react'
import { useLocation, useParams } from 'react-router'
import { getNotice } from '../../components/quest/getNotice'
import { getSingleParam } from '../../components/quest/useGoBack'
import { TamberlyLoader } from '../../components/questEdition/TamberlyLoader'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { SurveyCard } from './SurveyCard'

/** The questions of a survey, by itself or in a quest. */
export default function SurveyPage() {
  const { url = '' } = useParams()
  const questId = getSingleParam('quest', useLocation().search)
  const { trackEvent } = useTrackEvent()
  const survey = useSingleCardByURLQuery({ variables: { url } })
  const quest = useQuestByIdQuery({
    variables: { _id: questId },
    skip: !questId,
  })
  useEffect(() => {
    if (questId) trackEvent({ type: 'Outcomes Assessment View' })
  }, [questId, trackEvent])

  const card = survey.data?.cardByUrl
  const notice = getNotice(card)
  if (notice) return notice
  const failed = [survey, quest].find(({ data, error }) => error && !data)
  if (failed) return <LoadFailure error={failed.error} retry={failed.refetch} />
  // Without the answers saved in the quest the form would be empty, and overwrite them.
  if (!card || (questId && !quest.data)) return <TamberlyLoader />
  return <SurveyCard key={card._id} card={card} quest={quest.data?.getQuestById} />
}
