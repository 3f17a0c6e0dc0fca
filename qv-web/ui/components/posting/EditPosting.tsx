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

  /** Updates the post that announces the posting. It has the same title, and the number of positions. */
  function updatePost(values: CustomFieldValueInput[], opened: CustomFieldValueInput[]) {
    const { texts, positions } = describePosting(values)
    const { approvalType, status, efforts } = mobilizationCard.mobilizationSettings ?? {}
    const known = efforts?.map((effort) => ({
      type: effort?.type,
      url: effort?.card?.url,
      status: effort?.status,
      country: effort?.country,
      count: effort?.count,
      countGoal: effort?.countGoal,
    }))
    const changed = known?.map((effort) => (effort.url === posting.url ? { ...effort, countGoal: positions } : effort))
    const [mobilizationSettings, before] = [changed, known].map((each) => ({ approvalType, status, efforts: each }))
    return updateCard({
      variables: {
        cardID: mobilizationCard._id,
        ...texts,
        mobilizationSettings,
        before: { ...describePosting(opened).texts, mobilizationSettings: before },
      },
    })
  }

  function toCard(values: CustomFieldValueInput[]) {
    const { texts, positions, postingData } = describePosting(values)
    return { ...texts, postingSettings: { totalPositionsCount: positions, postingData } }
  }

  const [save, { isRunning }] = useAction(async (values: CustomFieldValueInput[], opened: CustomFieldValueInput[]) => {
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
