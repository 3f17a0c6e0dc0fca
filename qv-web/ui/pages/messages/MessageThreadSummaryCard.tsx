import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { GroupSummaryCard } from '../../components/group/GroupSummaryCard'
import { getParticipantsLine } from '../../components/messaging/participantsLine'
import { Avatar } from '../../dsc/image/Avatar'
import './MessageThreadSummaryCard.css'

/** The conversation or group that the user is invited to. */
export function MessageThreadSummaryCard({ messageThread }: { messageThread: MessageThreadFragment | null | undefined }) {
  if (!messageThread) return null
  const { group, displayIcon, displayName } = messageThread
  if (group) return <GroupSummaryCard group={group} />
  const { line, allNames } = getParticipantsLine(messageThread)
  // The server returns no details of conversations that aren't open to the viewer.
  if (!displayName && !line) return null
  return (
    <section className="thread-summary">
      <Avatar name={displayName} picture={displayIcon} size={56} />
      <div>
        <h3>{displayName}</h3>
        <p title={allNames}>{line}</p>
      </div>
    </section>
  )
}
