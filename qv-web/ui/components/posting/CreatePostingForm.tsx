import { useCreateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import type { CustomFieldValueInput, PostingType } from 'qv-core/graphql/generated/schemaTypes'
import { useNavigate } from 'react-router'
import { CARD_MOBILIZATION } from '../card/cardTypes'
import type { NewPostFormProps } from '../composer/forms/newPostFormProps'
import { EditScreenHeader } from '../editing/EditScreenHeader'
import { useAction } from '../generic/useAction'
import { POSTING_FORMSPEC_URLS } from './application/PostingApplicationForm'
import { PositionForm } from './PositionForm'
import { describePosting } from './posting'

interface NewPostingFormProps extends NewPostFormProps {
  type: PostingType
}

/** Creates the posting, and the post that announces it. */
function NewPostingForm({ type, chapter, submit, isSending, close }: NewPostingFormProps) {
  const navigate = useNavigate()
  const [createCard] = useCreateCardMutation()
  const [create, { isRunning }] = useAction(async (values: CustomFieldValueInput[]) => {
    const { texts, positions, postingData } = describePosting(values)
    const { data } = await createCard({
      variables: {
        input: {
          ...texts,
          type: 'posting',
          postingSettings: {
            approvalType: 'MANUAL',
            type,
            infoUrl: '',
            totalPositionsCount: positions,
            status: 'OPEN',
            specificationUrl: POSTING_FORMSPEC_URLS[type],
            requirementsData: postingData,
            postingData,
          },
        },
      },
    })
    const effort = { type: 'POSTING', url: data?.attachedCard?.url, status: 'IN_PROGRESS', count: 0, countGoal: positions } as const
    const card = await submit({
      ...texts,
      type: CARD_MOBILIZATION,
      mobilizationSettings: { approvalType: 'MANUAL', status: 'IN_PROGRESS', efforts: [effort] },
    })
    // Without a chapter, the form was opened on a group's page, which doesn't show the new post.
    if (card && !chapter) navigate(`/c/${card.url}`)
  })
  return (
    <section className="posting-form-page">
      <EditScreenHeader handleClose={close}>
        <h2>{type === 'JOB' ? 'Create Job Posting' : 'Create Volunteer Posting'}</h2>
      </EditScreenHeader>
      <PositionForm postingType={type} isSending={isRunning || isSending} onSubmit={create} />
    </section>
  )
}

export const CreatePostingForm = (props: NewPostFormProps) => <NewPostingForm {...props} type="JOB" />
export const CreateVolunteerPostingForm = (props: NewPostFormProps) => <NewPostingForm {...props} type="VOLUNTEER" />
