import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { useSearchGroupMembersQuery } from 'qv-core/graphql/user/generated/queries'
import { compact } from 'qv-core/utilities/objects'
import { useMemo, useState } from 'react'
import { asParticipant } from '../../../dsc/markdown/useMentionSuggestions'
import { getMentionParticipants } from './mentionParticipants'

/** The people who can be mentioned. The chat of a large group lists only its first participants; the others are searched for by name. */
export function useMentionParticipants(thread: MessageThreadFragment | undefined) {
  const [searchQuery, onMentionSearch] = useState('')
  const listed = useMemo(() => getMentionParticipants(thread), [thread])
  const isPartial = (thread?.totalParticipants ?? 0) > (thread?.participants?.length ?? 0)
  const { data, previousData } = useSearchGroupMembersQuery({
    variables: { groupId: thread?.group?._id ?? '', searchQuery },
    skip: !isPartial || !searchQuery.trim(),
  })
  const mentionsUsers = useMemo(() => {
    const found = compact((data ?? previousData)?.listMembers ?? []).filter(({ _id }) => !listed.some(({ id }) => id === _id))
    return [...listed, ...found.map(asParticipant)]
  }, [listed, data, previousData])
  return { mentionsUsers, onMentionSearch }
}
