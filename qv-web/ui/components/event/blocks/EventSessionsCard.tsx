import { formatDate } from 'qv-core/utilities/formatDate'
import { Fragment } from 'react'
import { PersonIcon } from '../../../dsc/icons'
import { useModal } from '../../../dsc/overlay/useModal'
import { ProfileQuickView } from '../../social/screens'
import { EventDetailsList } from '../EventDetailsList'
import type { EventGroup } from '../EventGroupSummary'
import { groupSessionsByDay } from '../sessions'
import { type BlockProps, EventBlock } from './EventBlock'

const hasNoSessions = ({ timeAndPlaceSettings }: EventGroup) => !timeAndPlaceSettings?.some(({ dates }) => dates?.[0]?.startDate)

export default function EventSessionsCard({ groupId }: BlockProps) {
  return (
    <EventBlock groupId={groupId} title="Sessions" editTitle="Edit Sessions" step="itinerary" isEmpty={hasNoSessions}>
      {({ timeAndPlaceSettings }) =>
        groupSessionsByDay(timeAndPlaceSettings ?? []).map(({ day, sessions }) => (
          <section key={day} className="date-sessions">
            <h3>{formatDate(day, 'dddd, MMMM Do, YYYY', 'UTC')}</h3>
            {sessions.map((session) => (
              <SessionCard key={`${session.title} ${session.startTime}`} session={session} />
            ))}
          </section>
        ))
      }
    </EventBlock>
  )
}

type Session = NonNullable<EventGroup['timeAndPlaceSettings']>[number]

function SessionCard({ session }: { session: Session }) {
  const { newModal } = useModal()
  const speakers = session.speakerSettings?.aliases?.flatMap((alias) => ('user' in alias && alias.user) || []) ?? []
  return (
    <article>
      <h4>{session.title}</h4>
      <p className="event-text">{session.description}</p>
      <EventDetailsList event={session} day="">
        {speakers.length > 0 && (
          <div className="event-icon attendees speakers">
            <PersonIcon size={18} />
            <span>
              Speakers:{' '}
              {speakers.map((user, index) => (
                <Fragment key={user._id}>
                  {index > 0 && ' • '}
                  <button
                    type="button"
                    onClick={() => newModal(<ProfileQuickView user={user} />, { className: 'no-top-padding white-notch' })}
                  >
                    {user.profile?.full_name}
                  </button>
                </Fragment>
              ))}
            </span>
          </div>
        )}
      </EventDetailsList>
    </article>
  )
}
