import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useModal } from '../../../dsc/overlay/useModal'
import type { CreateFormProps } from '../../composer/forms/createFormProps'
import { EventFinishStep } from './EventFinishStep'
import { EventListingForm } from './EventListingForm'
import { getListingDraft, toListingInput } from './eventListing'

/** Announces an event in a feed or a channel. */
export default function CreateEventListingForm({ title, submit, isSending, close }: CreateFormProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const [initialState] = useState(() => getListingDraft({ title } as Parameters<typeof getListingDraft>[0]))
  return (
    <EventListingForm
      title={t('common:eventGroupForm.create_listing', 'Create Event Listing')}
      initialState={initialState}
      isSaving={isSending}
      close={close}
      submit={async (state) => {
        const card = await submit(toListingInput(state))
        if (card) newModal(<EventFinishStep path={`/c/${card.url}`} />)
      }}
    />
  )
}
