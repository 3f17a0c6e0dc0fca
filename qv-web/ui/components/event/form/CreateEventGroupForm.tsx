import { useCreateGroupMutation, useUpdateGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { slugify } from 'qv-core/utilities/text'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useModal } from '../../../dsc/overlay/useModal'
import { ALIAS_GROUP, CARD_EVENT, CARD_GROUP } from '../../card/cardTypes'
import { useSimpleNewPost } from '../../composer/useSimpleNewPost'
import { FormDraft } from '../../editing/FormDraft'
import { useAction } from '../../generic/useAction'
import { DISTINCT_CHANNELS } from '../../group/dashboard/distinctChannels'
import type { Group } from '../../group/group'
import { EventForm } from './EventForm'
import { EventGroupFinishStep } from './EventGroupFinishStep'
import { type EventGroupFormState, getEventGroupUpdate, getNewEventDraft, toEventGroupInput } from './eventGroupDraft'

/** Creates an event group, and a card for it in the events channel of its parent group. */
export default function CreateEventGroupForm({ parentId, isInClosedGroup }: { parentId: string; isInClosedGroup: boolean }) {
  const { t } = useTranslation()
  const { newModal, closeModal } = useModal()
  const [initialState] = useState(() => getNewEventDraft(isInClosedGroup))
  const [createGroup] = useCreateGroupMutation()
  const [updateGroup] = useUpdateGroupMutation()
  const createCard = useSimpleNewPost({
    url: undefined,
    distinctChannelDestination: { groupId: parentId, subtype: DISTINCT_CHANNELS[CARD_EVENT] },
  })
  // Set once the group exists. If creating its card fails, the next attempt updates this group.
  const [created, setCreated] = useState<{ group: Group; state: EventGroupFormState }>()

  async function saveGroup(state: EventGroupFormState) {
    if (created) {
      const { input, before } = getEventGroupUpdate(created.group._id, created.state, state)
      // The saved tickets have ids that this form doesn't know, so their list is replaced.
      return (await updateGroup({ variables: { input, before: { ...before, products: undefined } } })).data!.updateGroup!
    }
    const { products, ...event } = toEventGroupInput(state)
    const tickets = products.map((product) => ({ ...product, name: product.name ?? '', price: product.price ?? 0 }))
    const username = slugify(state.overview.title)
    const { data } = await createGroup({ variables: { input: { ...event, products: tickets, parentId, username } } })
    setCreated({ group: data!.createGroup!, state })
    return data!.createGroup!
  }
  const [publish, { isRunning, error }] = useAction(
    async (state: EventGroupFormState) => {
      const group = await saveGroup(state)
      await createCard({ type: CARD_GROUP, title: group.profile?.full_name, aliases: [{ url: group._id, type: ALIAS_GROUP }] })
      closeModal()
      newModal(<EventGroupFinishStep group={group} />)
    },
    { showsError: true },
  )
  return (
    <FormDraft type="event group" draftKey={parentId}>
      <EventForm
        title={t('common:eventGroupForm.create', 'Create Event Group')}
        {...{ initialState, failure: error }}
        isSaving={isRunning}
        savingText={t('common:imports.qvWeb.ui.components.group.eventDashboard.creating_group', 'Creating Event Group...')}
        submit={publish}
      />
    </FormDraft>
  )
}
