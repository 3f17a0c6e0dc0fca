import type { MentionParticipant } from 'editor/editorTypes'
import { MENTION_ADMINS, MENTION_ALL } from '../../../dsc/markdown/mentions'
import { asParticipant } from '../../../dsc/markdown/useMentionSuggestions'
import { getOtherPeople, type ThreadSummary } from '../threadAppearance'

const ADMINS_PICTURE = '/images/icon.black.groupv2.svg'

/** The suggestions for mentions: everybody, a group's admins, and each participant. */
export function getMentionParticipants(thread: (ThreadSummary & { _id: string }) | undefined): MentionParticipant[] {
  if (!thread) return []
  const { group, displayIcon } = thread
  const people = getOtherPeople(thread).map(asParticipant)
  const all = { id: MENTION_ALL, display: 'all', userThumb: displayIcon }
  const admins = { id: MENTION_ADMINS, display: 'admins', userThumb: ADMINS_PICTURE }
  const everybody = [...(group || people.length > 2 ? [all] : []), ...(group ? [admins] : []), ...people]
  return everybody.map((participant) => ({ ...participant, key: participant.id }))
}
