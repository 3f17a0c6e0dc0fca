import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import type { CardScreenProps } from '../card/screens'
import { useFetchCard } from '../card/useFetchCard'
import { CardSurveys } from './CardSurveys'
import { getAnswers } from './surveys'
import { ConfirmBeforeClosing } from './UnsavedChanges'

/** The surveys about an existing card. */
export default function OptimizeCard({ card: { _id, reference } }: CardScreenProps) {
  const { data, error, refetch } = useFetchCard(_id)
  const [updateCard] = useUpdateCardMutation()
  const card = data?.cardByUrl
  if (error && !data) return <LoadFailure error={error} retry={refetch} />
  if (!card) return <LoadingIndicator />
  return (
    <CardSurveys
      groupId={reference?.groupSource?._id}
      inheritSurveyAnswers={card.inheritSurveyAnswers}
      answers={card.customFields}
      renderUnsaved={() => <ConfirmBeforeClosing />}
      save={(answers) => {
        // Some of the displayed answers may belong to the group, so take the previous values from the card.
        const previousAnswers = { ...answers, values: getAnswers(answers, card.customFields) }
        return updateCard({ variables: { cardID: _id, customFields: [answers], before: { customFields: [previousAnswers] } } })
      }}
    />
  )
}
