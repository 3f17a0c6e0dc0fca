import { randomId } from 'qv-core/utilities/randomId'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { PersonIcon, PlusIcon } from '../../../dsc/icons'
import { Row } from '../../../dsc/list/Row'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import { FULL_SCREEN } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { useEntryEditor } from '../../editing/useEntryDraft'
import { EventDetailsList } from '../EventDetailsList'
import { formatEventDateRange, formatEventTimeLabel } from '../eventDates'
import { toEventTime, toLocationSettings } from './eventDraft'
import { createEmptySession, type EventGroupFormState, getItinerary, type SessionState } from './eventGroupDraft'
import { OutsideEventWarning, SessionEditor } from './SessionEditor'

const EDITOR = { hideButton: true, className: 'center-fixed-header-footer' }

interface ItinerarySectionProps {
  event: EventGroupFormState
  change(next: (sessions: SessionState[]) => SessionState[]): void
}

/** The sessions of the event, in chronological order. */
export function ItinerarySection({ event, change }: ItinerarySectionProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { time, zone } = event
  const itinerary = getItinerary(event)

  const edit = useEntryEditor<SessionState>('session', (entry) =>
    newModal(
      <SessionEditor
        entry={entry}
        eventTime={time}
        save={(saved) =>
          change((sessions) =>
            sessions.some(({ id }) => id === saved.id)
              ? sessions.map((each) => (each.id === saved.id ? saved : each))
              : [...sessions, saved],
          )
        }
      />,
      EDITOR,
      FULL_SCREEN,
    ),
  )
  const getMenu = (session: SessionState) => [
    { id: 'edit', title: t('common:global.verbs.edit', 'Edit'), iconKey: 'Edit', onClick: () => edit(session) },
    {
      id: 'duplicate',
      title: t('common:global.verbs.duplicate', 'Duplicate'),
      iconKey: 'Duplicate',
      onClick: () => change((sessions) => [...sessions, { ...session, id: randomId() }]),
    },
    {
      id: 'delete',
      title: t('common:global.verbs.delete', 'Delete'),
      iconKey: 'Delete',
      onClick: () => change((sessions) => sessions.filter(({ id }) => id !== session.id)),
    },
  ]
  const eventTime = toEventTime(time, zone)
  const times = new Map(itinerary.map((session) => [session.id, toEventTime(session.time, zone)]))
  const inOrder = itinerary.toSorted((one, other) => times.get(one.id)!.startTime.localeCompare(times.get(other.id)!.startTime))

  return (
    <>
      <h3>{t('common:itinerary_(optional)', 'Itinerary (Optional)')}</h3>
      <p className="event-form-note">
        {t(
          'common:eventGroupForm.itinerary_description',
          'Add sessions to your event. Sessions represent distinct sub-events that occur during the frame of the overall timespan you selected in the previous step. You can also add speakers to your sessions here.',
        )}
      </p>
      <h4>{formatEventDateRange(eventTime.dates[0])}</h4>
      <p>{formatEventTimeLabel(eventTime)}</p>
      {inOrder.map((session) => (
        <Row key={session.id} className="event-form-row" end={<DropdownMenu menuList={getMenu(session)} />}>
          <strong dir="auto">{session.title}</strong>
          <EventDetailsList
            event={{ ...times.get(session.id), eventLocationSettings: toLocationSettings(session.place) as never }}
            day={formatEventDateRange(times.get(session.id)!.dates[0])}
          >
            <div className="event-icon">
              <PersonIcon size={18} />
              {session.speakers.length === 1 ? '1 Speaker' : `${session.speakers.length} Speakers`}
            </div>
          </EventDetailsList>
          <OutsideEventWarning session={session} eventTime={time} />
        </Row>
      ))}
      <Button variant="secondary" icon={<PlusIcon size={18} />} onClick={() => edit(createEmptySession(event))}>
        {t('common:new_session', 'New Session')}
      </Button>
    </>
  )
}
