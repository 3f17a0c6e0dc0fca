import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import type { CustomFieldValueInput } from 'qv-core/graphql/generated/schemaTypes'
import { use } from 'react'
import { useIsUploading } from '../../dsc/overlay/useCloseGuard'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import type { ContentCard } from '../card/contentCard'
import { useAction } from '../generic/useAction'
import { PositionForm } from './PositionForm'
import { describePosting, type Posting, toAnswers } from './posting'

interface EditPostingProps {
  posting: Posting
  mobilizationCard: ContentCard
  close(): void
}

export function EditPosting({ posting, mobilizationCard, close }: EditPostingProps) {
  const { showToast } = use(ToastContext)
  const isUploading = useIsUploading()
  const [updateCard] = useUpdateCardMutation()
  const { postingSettings } = posting

  /** Updates the post that announces the posting, because it repeats the posting's texts and number of positions. */
  function updatePost(values: CustomFieldValueInput[], previous: CustomFieldValueInput[]) {
    const { texts, positions } = describePosting(values)
    const { approvalType, status, efforts } = mobilizationCard.mobilizationSettings ?? {}
    const stored = efforts?.map((effort) => ({
      type: effort?.type,
      url: effort?.card?.url,
      status: effort?.status,
      country: effort?.country,
      count: effort?.count,
      countGoal: effort?.countGoal,
    }))
    const changed = stored?.map((effort) => (effort.url === posting.url ? { ...effort, countGoal: positions } : effort))
    const [mobilizationSettings, previousSettings] = [changed, stored].map((each) => ({ approvalType, status, efforts: each }))
    return updateCard({
      variables: {
        cardID: mobilizationCard._id,
        ...texts,
        mobilizationSettings,
        before: { ...describePosting(previous).texts, mobilizationSettings: previousSettings },
      },
    })
  }

  function toCard(values: CustomFieldValueInput[]) {
    const { texts, positions, postingData } = describePosting(values)
    return { ...texts, postingSettings: { totalPositionsCount: positions, postingData } }
  }

  const [save, { isRunning }] = useAction(async (values: CustomFieldValueInput[], previous: CustomFieldValueInput[]) => {
    await updateCard({ variables: { cardID: posting._id, ...toCard(values), before: toCard(previous) } })
    await updatePost(values, previous)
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
