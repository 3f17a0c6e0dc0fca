import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useTranslation } from 'react-i18next'
import { useDraftState } from '../../editing/FormDraft'
import { EventDateTimeSection } from './EventDateTimeSection'
import { EventFormFrame } from './EventFormFrame'
import { EventOverviewSection } from './EventOverviewSection'
import { isOverviewReady, isTimeReady } from './eventDraft'
import type { EventListingFormState } from './eventListing'

interface EventListingFormProps {
  title: string
  initialState: EventListingFormState
  submit(state: EventListingFormState, before: EventListingFormState): void
  isSaving: boolean
  savingText: string
  failure?: string
  close(): void
}

/** The form of an event that is a single card. */
export function CreateEventListing({ initialState, submit, ...frame }: EventListingFormProps) {
  const { t } = useTranslation()
  const [state, setState, before] = useDraftState('event', initialState)
  const change = (changes: Partial<EventListingFormState>) => setState((current) => ({ ...current, ...changes }))
  return (
    <EventFormFrame
      {...frame}
      isChanged={!isSame(state, before)}
      submit={() => submit(state, before)}
      sections={[
        {
          name: 'overview',
          isReady: isOverviewReady(state.overview),
          content: (
            <EventOverviewSection
              singleImageUpload
              state={state.overview}
              change={(changes) => setState((current) => ({ ...current, overview: { ...current.overview, ...changes } }))}
              rsvpLink={state.rsvpLink}
              changeRsvpLink={(rsvpLink) => change({ rsvpLink })}
            />
          ),
        },
        {
          name: 'dateAndTime',
          isReady: isTimeReady(state.time),
          content: (
            <EventDateTimeSection
              state={state.time}
              onChange={(time) => change({ time })}
              zone={state.zone}
              changeZone={(zone) => change({ zone })}
            >
              {t('common:eventGroupForm.listing_time', 'Select a date or date range and start and end times for your event.')}
            </EventDateTimeSection>
          ),
        },
      ]}
    />
  )
}
