import { type GetEventSpeakersQuery, useGetEventSpeakersQuery } from 'qv-core/graphql/user/generated/queries'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { CalendarIcon } from '../../../dsc/icons'
import { Row, RowButton } from '../../../dsc/list/Row'
import { useModal } from '../../../dsc/overlay/useModal'
import { ProfileQuickView } from '../../social/screens'
import type { EventGroup } from '../EventGroupSummary'
import { formatSessionLine } from '../sessions'
import { formatUserSubtitle } from '../speaker'
import { type BlockProps, EventBlock } from './EventBlock'

/** A shorter biography adds nothing to the line under the name. */
const MIN_BIO_LENGTH = 40

const hasNoSpeakers = ({ timeAndPlaceSettings }: EventGroup) =>
  !timeAndPlaceSettings?.some(({ speakerSettings }) => speakerSettings?.aliases?.length)

/** The event's speakers with their sessions. */
export default function EventSpeakersCard({ groupId }: BlockProps) {
  return (
    <EventBlock groupId={groupId} title="Speakers" editTitle="Edit Speakers" step="itinerary" isEmpty={hasNoSpeakers}>
      {(group) => <Speakers eventId={group._id} />}
    </EventBlock>
  )
}

function Speakers({ eventId }: { eventId: string }) {
  const { data, error, refetch } = useGetEventSpeakersQuery({ variables: { eventId } })
  if (!data && error) return <LoadFailure error={error} retry={refetch} />
  if (!data) return <LoadingIndicator shape="rows" />
  return data.getSpeakersForEvent?.map((speaker) => speaker.user && <SpeakerCard key={speaker.user._id} {...speaker} user={speaker.user} />)
}

type Speaker = NonNullable<GetEventSpeakersQuery['getSpeakersForEvent']>[number]

function SpeakerCard({ user, sessions }: Speaker & { user: NonNullable<Speaker['user']> }) {
  const { newModal } = useModal()
  const { full_name, picture, full_bio, short_bio } = user.profile ?? {}
  const bio = full_bio || short_bio || ''
  return (
    <article className="speaker-list-card">
      <Row avatar={{ name: full_name, picture }}>
        <RowButton onClick={() => newModal(<ProfileQuickView user={user} />, { className: 'no-top-padding white-notch' })}>
          {full_name}
        </RowButton>
        <p>{formatUserSubtitle(user.profile ?? {})}</p>
      </Row>
      {bio.length >= MIN_BIO_LENGTH && <p>{bio}</p>}
      {sessions?.map((session) => (
        <div key={`${session.title} ${session.startTime}`} className="event-icon">
          <CalendarIcon size={18} />
          {formatSessionLine(session)}
        </div>
      ))}
    </article>
  )
}
