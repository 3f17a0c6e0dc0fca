import { ensure } from '../errors'
import { canContact } from '../permissions'
import { type GroupRecord, groups, type StoredSession, type UserRecord, users } from '../store/records'

const speakersIn = ({ speakerSettings }: StoredSession) =>
  (speakerSettings?.aliases ?? []).flatMap(({ type, url }) => (type === 'alias_user' && url ? url : []))

type Event = Pick<GroupRecord, 'eventOverviewDetails' | 'timeAndPlaceSettings'>

const allSpeakersAt = ({ eventOverviewDetails, timeAndPlaceSettings }: Event): UserRecord[] => {
  const sessions = [eventOverviewDetails, ...(timeAndPlaceSettings ?? [])]
  return users.getAll([...new Set(sessions.flatMap((session) => (session ? speakersIn(session) : [])))])
}

/** New speakers must be people whom the host can contact. */
export function ensureSpeakersAllowed(host: UserRecord, event: Event, before: Event) {
  const earlierSpeakers = allSpeakersAt(before)
  ensure(
    allSpeakersAt(event).every((person) => earlierSpeakers.includes(person) || canContact(host, person)),
    "You can't contact this person.",
  )
}

export function removeSpeaker({ _id, eventOverviewDetails, timeAndPlaceSettings }: GroupRecord, person: string) {
  const withoutSpeaker = ({ speakerSettings, ...session }: StoredSession): StoredSession => ({
    ...session,
    speakerSettings: speakerSettings && { aliases: speakerSettings.aliases?.filter(({ url }) => url !== person) },
  })
  groups.update(_id, {
    eventOverviewDetails: eventOverviewDetails && withoutSpeaker(eventOverviewDetails),
    timeAndPlaceSettings: timeAndPlaceSettings?.map(withoutSpeaker),
  })
}

export function speakersOf(group: GroupRecord) {
  const sessions = group.timeAndPlaceSettings ?? []
  return allSpeakersAt(group).map((user) => ({
    group,
    user,
    sessions: sessions.filter((session) => speakersIn(session).includes(user._id)),
  }))
}
