import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import type { CustomFieldValueInput } from 'qv-core/graphql/generated/schemaTypes'
import { use } from 'react'
import { useIsUploading } from '../../dsc/overlay/useClosing'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import type { ContentCard } from '../card/contentCard'
import { useChange } from '../generic/useChange'
import { PositionForm } from './PositionForm'
import { describePosting, type Posting, toAnswers } from './posting'

interface EditPostingProps {
  posting: Posting
  mobilizationCard: ContentCard
  close(): void
}

/** Changes what a posting says. */
export function EditPosting({ posting, mobilizationCard, close }: EditPostingProps) {
  const { showToast } = use(ToastContext)
  const isUploading = useIsUploading()
  const [updateCard] = useUpdateCardMutation()
  const { postingSettings } = posting

  /** The post that calls people to the posting is called like it, and says how many places there are. */
  function updatePost(values: CustomFieldValueInput[], opened: CustomFieldValueInput[]) {
    const { told, places } = describePosting(values)
    const { approvalType, status, efforts } = mobilizationCard.mobilizationSettings ?? {}
    const known = efforts?.map((effort) => ({
      type: effort?.type,
      url: effort?.card?.url,
      status: effort?.status,
      country: effort?.country,
      count: effort?.count,
      countGoal: effort?.countGoal,
    }))
    const changed = known?.map((effort) => (effort.url === posting.url ? { ...effort, countGoal: places } : effort))
    const [mobilizationSettings, before] = [changed, known].map((each) => ({ approvalType, status, efforts: each }))
    return updateCard({
      variables: {
        cardID: mobilizationCard._id,
        ...told,
        mobilizationSettings,
        before: { ...describePosting(opened).told, mobilizationSettings: before },
      },
    })
  }

  function toCard(values: CustomFieldValueInput[]) {
    const { told, places, postingData } = describePosting(values)
    return { ...told, postingSettings: { totalPositionsCount: places, postingData } }
  }

  const [save, { isRunning }] = useChange(async (values: CustomFieldValueInput[], opened: CustomFieldValueInput[]) => {
    await updateCard({ variables: { cardID: posting._id, ...toCard(values), before: toCard(opened) } })
    await updatePost(values, opened)
    showToast('Posting updated.', null, 6000)
    close()
  })
  return (
    <PositionForm
      postingType={postingSettings?.type ?? 'JOB'}
      formSpecUrl={postingSettings?.specification?.url}
      mode="edit"
      questionState={toAnswers(postingSettings?.postingData?.values)}
      isSending={isRunning || isUploading}
      onSubmit={save}
    />
  )
}
