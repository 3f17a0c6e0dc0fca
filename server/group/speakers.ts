import { type GroupRecord, type StoredSession, users } from '../records'

const speakersIn = ({ speakerSettings }: StoredSession) =>
  (speakerSettings?.aliases ?? []).flatMap(({ type, url }) => (type === 'alias_user' && url ? url : []))

/** Everybody who speaks at an event, with the sessions in which he does. */
export function speakersOf(group: GroupRecord) {
  const { eventOverviewDetails, timeAndPlaceSettings } = group
  const sessions = timeAndPlaceSettings ?? []
  const everybody = [eventOverviewDetails, ...sessions].flatMap((session) => (session ? speakersIn(session) : []))
  return users.getAll([...new Set(everybody)]).map((user) => ({
    group,
    user,
    sessions: sessions.filter((session) => speakersIn(session).includes(user._id)),
  }))
}
