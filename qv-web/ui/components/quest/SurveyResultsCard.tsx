import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGroupByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import type { CardBodyProps } from '../card/cardKinds'
import { SurveyResults } from './SurveyResults'
import { getSurveySections } from './surveySections'

/** The answers that the card's group has given about itself. */
export default function SurveyResultsCard({ card }: CardBodyProps) {
  const { currentUser } = useCurrentUser()
  const groupId = card.reference?.groupSource?._id
  const { data, error, refetch } = useGroupByIdQuery({
    variables: {
      _id: groupId ?? '',
      suppressCompletedSurveys: false,
      translate: true,
      targetLanguage: currentUser?.profile?.language,
    },
    skip: !groupId,
  })
  if (data || !groupId) return <SurveyResults sections={getSurveySections(data?.groupById)} />
  if (error) return <LoadFailure error={error} retry={refetch} />
  return (
    <div className="survey-results-card">
      <LoadingIndicator shape="rows" />
    </div>
  )
}
