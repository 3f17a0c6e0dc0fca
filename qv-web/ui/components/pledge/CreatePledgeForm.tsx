import { useCreateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import type { ContentCardInput } from 'qv-core/graphql/generated/schemaTypes'
import { slugify } from 'qv-core/utilities/text'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { CARD_MOBILIZATION, CARD_PLEDGE, CARD_TASK } from '../card/cardTypes'
import type { NewPostFormProps } from '../composer/forms/newPostFormProps'
import { EditScreenHeader } from '../editing/EditScreenHeader'
import { useAction } from '../generic/useAction'
import { NO_ANSWERS, type PledgeAnswers, PledgeForm } from './PledgeForm'
import { toPledgeKeys } from './taskItems'

/** Creates the card with the tasks, the pledge that refers to it, and the post that announces the pledge. */
export default function CreatePledgeForm({ chapter, submit, isSending, close }: NewPostFormProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [createCard] = useCreateCardMutation()
  async function createPart(input: ContentCardInput) {
    const { data } = await createCard({ variables: { input } })
    return data?.attachedCard
  }
  const [create, { isRunning }] = useAction(
    async ({ title, description, country, displayInNewsfeed, protectionLevel, actionItems }: PledgeAnswers) => {
      const texts = { title, body: description, description, protectionLevel }
      const pledgeId = slugify(title)
      const tasks = await createPart({
        ...texts,
        type: CARD_TASK,
        pledgeItems: { _id: pledgeId, pledge_key: toPledgeKeys(actionItems, pledgeId) },
      })
      const aliases = [{ url: tasks?.url, type: CARD_PLEDGE, title: tasks?.title, color: '' }]
      const pledge = await createPart({ ...texts, type: CARD_PLEDGE, displayInNewsfeed, aliases })
      const effort = { type: 'PLEDGE', url: pledge?.url, status: 'COMPLETE', country, countGoal: -1 } as const
      const card = await submit({
        ...texts,
        type: CARD_MOBILIZATION,
        displayInNewsfeed,
        mobilizationSettings: { approvalType: 'MANUAL', status: 'COMPLETE', efforts: [effort] },
      })
      // Without a chapter, the form was opened on a group's page, which doesn't show the new post.
      if (card && !chapter) navigate(`/c/${card.url}`)
    },
  )
  // Only users who can edit the channel choose who can see a pledge. Without a chapter, a group's admin has opened the form.
  const canChooseLevel = !chapter || chapter.loggedInUserCanEdit === true
  const initialState = canChooseLevel ? NO_ANSWERS : { ...NO_ANSWERS, protectionLevel: undefined }
  return (
    <section className="pledge-form-page">
      <EditScreenHeader handleClose={close}>
        <h2>{t('common:imports.qvWeb.ui.components.content.pledge.create_pledge', 'Create a pledge')}</h2>
      </EditScreenHeader>
      <PledgeForm initialState={initialState} onSubmit={create} isSending={isRunning || isSending} />
    </section>
  )
}
