import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useModal } from '../../../dsc/overlay/useModal'
import type { NewPostFormProps } from '../../composer/forms/newPostFormProps'
import { CreateEventListing } from './CreateEventListing'
import { EventFinishStep } from './EventFinishStep'
import { getEventListingFormState, toListingInput } from './eventListing'

/** Posts an event listing to a feed or channel. */
export default function CreateEventListingForm({ title, submit, isSending, close }: NewPostFormProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const [initialState] = useState(() => getEventListingFormState({ title } as Parameters<typeof getEventListingFormState>[0]))
  return (
    <CreateEventListing
      title={t('common:eventGroupForm.create_listing', 'Create Event Listing')}
      initialState={initialState}
      isSaving={isSending}
      savingText={t('common:eventGroupForm.creating_listing', 'Creating Event...')}
      close={close}
      submit={async (state) => {
        const card = await submit(toListingInput(state))
        if (card) newModal(<EventFinishStep path={`/c/${card.url}`} />)
      }}
    />
  )
}
