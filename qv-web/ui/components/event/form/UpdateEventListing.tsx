import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useModal } from '../../../dsc/overlay/useModal'
import { useCardEdit } from '../../card/edit/useCardEdit'
import { useAction } from '../../generic/useAction'
import { CreateEventListing } from './CreateEventListing'
import { EventFinishStep } from './EventFinishStep'
import { type EventListingFormState, getEventListingFormState, getListingUpdate } from './eventListing'

export default function UpdateEventListing() {
  const { t } = useTranslation()
  const { card, handleClose } = useCardEdit()
  const { newModal, closeModal } = useModal()
  const [initialState] = useState(() => getEventListingFormState(card))
  const [updateCard] = useUpdateCardMutation()
  const [save, { isRunning, error }] = useAction(
    async (state: EventListingFormState, before: EventListingFormState) => {
      await updateCard({ variables: { cardID: card._id, ...getListingUpdate(card, before, state) } })
      closeModal()
      newModal(<EventFinishStep path={`/c/${card.url}`} />)
    },
    { showsError: true },
  )
  return (
    <CreateEventListing
      title={t('common:eventGroupForm.update_listing', 'Update Event Listing')}
      {...{ initialState, failure: error }}
      isSaving={isRunning}
      savingText={t('common:imports.qvWeb.ui.components.group.eventDashboard.updating_group', 'Updating Event...')}
      close={handleClose}
      submit={save}
    />
  )
}
