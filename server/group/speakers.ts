import { type GroupRecord, type StoredSession, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { reaches } from '../rights'

const speakersIn = ({ speakerSettings }: StoredSession) =>
  (speakerSettings?.aliases ?? []).flatMap(({ type, url }) => (type === 'alias_user' && url ? url : []))

type Event = Pick<GroupRecord, 'eventOverviewDetails' | 'timeAndPlaceSettings'>

const everySpeakerAt = ({ eventOverviewDetails, timeAndPlaceSettings }: Event): UserRecord[] => {
  const sessions = [eventOverviewDetails, ...(timeAndPlaceSettings ?? [])]
  return users.getAll([...new Set(sessions.flatMap((session) => (session ? speakersIn(session) : [])))])
}

/** Nobody is announced beside somebody from whom he has parted. */
export function demandSpeakers(host: UserRecord, event: Event, before: Event) {
  const known = everySpeakerAt(before)
  demand(
    everySpeakerAt(event).every((person) => known.includes(person) || reaches(host, person)),
    "This person can't be reached.",
  )
}

/** Everybody who speaks at an event, with the sessions in which he does. */
export function speakersOf(group: GroupRecord) {
  const sessions = group.timeAndPlaceSettings ?? []
  return everySpeakerAt(group).map((user) => ({
    group,
    user,
    sessions: sessions.filter((session) => speakersIn(session).includes(user._id)),
  }))
}
