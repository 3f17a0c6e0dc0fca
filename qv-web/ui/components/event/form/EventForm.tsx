import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useTranslation } from 'react-i18next'
import { FULL_SCREEN } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { useDraftState } from '../../editing/FormDraft'
import { useEntryEditor } from '../../editing/useEntryDraft'
import type { EventGroupStep } from '../screens'
import { EventDateTimeSection } from './EventDateTimeSection'
import { EventFormFrame, type EventFormSection } from './EventFormFrame'
import { EventGroupSettingsModal } from './EventGroupSettingsModal'
import { EventOverviewSection } from './EventOverviewSection'
import { EventPreviewSection } from './EventPreviewSection'
import { isOverviewReady, isTimeReady } from './eventDraft'
import { type EventGroupFormState, type EventSettings, getItinerary, isWithinEvent, type SessionState } from './eventGroupDraft'
import { ItinerarySection } from './ItinerarySection'
import { SponsorsSection } from './SponsorsSection'
import { TicketsSection } from './TicketsSection'

interface EventFormProps {
  title: string
  initialState: EventGroupFormState
  initialStep?: EventGroupStep
  submit(state: EventGroupFormState, before: EventGroupFormState): void
  isSaving: boolean
  savingText: string
  failure?: string
}

/** The form of an event group. */
export function EventForm({ initialState, submit, ...frame }: EventFormProps) {
  const { t } = useTranslation()
  const { newModal, closeModal } = useModal()
  const [state, setState, before] = useDraftState('event', initialState)
  const { overview, time, zone, products, sponsors, settings } = state

  /** Changes one part of the form. `next` gets its latest state, as several dialogs may be open that change the same part. */
  const changePart =
    <Part extends keyof EventGroupFormState>(part: Part) =>
    (next: (current: EventGroupFormState[Part]) => EventGroupFormState[Part]) =>
      setState((current) => ({ ...current, [part]: next(current[part]) }))
  const changeSettings = changePart('settings')
  const changeItinerary = (next: (sessions: SessionState[]) => SessionState[]) =>
    setState((current) => ({
      ...current,
      itinerary: next(getItinerary(current)),
      itinerarySince: current.time.days.startDay,
      placeSince: current.overview.place,
    }))

  const editSettings = useEntryEditor<EventSettings>('settings', (entry) =>
    newModal(
      <EventGroupSettingsModal entry={entry} save={(saved) => changeSettings(() => saved)} />,
      { hideButton: true, className: 'center-fixed-header-footer' },
      FULL_SCREEN,
    ),
  )

  const sections: (EventFormSection & { name: EventGroupStep })[] = [
    {
      name: 'overview',
      isReady: isOverviewReady(overview),
      content: (
        <EventOverviewSection state={overview} change={(changes) => changePart('overview')((current) => ({ ...current, ...changes }))} />
      ),
    },
    {
      name: 'dateAndTime',
      isReady: isTimeReady(time),
      content: (
        <EventDateTimeSection
          state={time}
          onChange={(time) => changePart('time')(() => time)}
          zone={zone}
          changeZone={(zone) => changePart('zone')(() => zone)}
        >
          {t(
            'common:eventGroupForm.date_and_time_description',
            'Select the start date, start time, end date and end time for your event. These represent the overall dates that your event encompasses. You will be able to create a more detailed itinerary of individual sessions that exist within this overall date range in the next step.',
          )}
        </EventDateTimeSection>
      ),
    },
    {
      name: 'itinerary',
      isReady: getItinerary(state).every((session) => isWithinEvent(session, time)),
      content: <ItinerarySection event={state} change={changeItinerary} />,
    },
    {
      name: 'tickets',
      content: <TicketsSection products={products} change={(products) => changePart('products')(() => products)} />,
    },
    {
      name: 'sponsors',
      next: t('common:preview', 'Preview'),
      content: <SponsorsSection state={sponsors} change={changePart('sponsors')} />,
    },
    {
      name: 'preview',
      content: <EventPreviewSection state={state} change={(changes) => changeSettings((current) => ({ ...current, ...changes }))} />,
    },
  ]
  return (
    <EventFormFrame
      {...frame}
      isChanged={!isSame(state, before)}
      sections={sections}
      submit={() => submit(state, before)}
      close={closeModal}
      showSettings={() => editSettings(settings)}
    />
  )
}
