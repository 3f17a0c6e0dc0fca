import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { compact } from 'qv-core/utilities/objects'
import { isEphemeralUser } from '../account/userKinds'

const LENGTH = 65

type ThreadParticipants = Pick<MessageThreadFragment, 'participants'> & Partial<Pick<MessageThreadFragment, 'totalParticipants'>>

/** Participants' names, as many as fit on a line. Visitors come last. */
export function getParticipantsLine({ participants, totalParticipants }: ThreadParticipants): { line: string; allNames?: string } {
  const users = compact((participants ?? []).map(({ user }) => user))
  const ordered = [...users.filter((user) => !isEphemeralUser(user)), ...users.filter(isEphemeralUser)]
  const names = ordered.map(({ profile }) => profile?.full_name ?? '')

  let line = ''
  for (const [index, name] of names.entries()) {
    const next = name && (index === names.length - 1 ? name : `${name}, `)
    if (line.length + next.length >= LENGTH)
      return { line: `${line}+${(totalParticipants ?? names.length) - index} more`, allNames: names.filter(Boolean).join(', ') }
    line += next
  }
  return { line }
}
