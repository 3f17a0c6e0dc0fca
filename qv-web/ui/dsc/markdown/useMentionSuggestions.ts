import type { MentionParticipant } from 'editor/editorTypes'
import { useSearchNetworkQuery } from 'qv-core/graphql/user/generated/queries'
import { searchable } from 'qv-core/rules/searchable'
import { compact } from 'qv-core/utilities/objects'
import { useMemo, useState } from 'react'

const withoutPatternSigns = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '')

type MentionedUser = {
  _id: string
  profile?: { full_name?: string | null; picture?: string | null; short_bio?: string | null } | null
}

export function asParticipant({ _id, profile }: MentionedUser): MentionParticipant {
  return { id: _id, key: _id, display: profile?.full_name ?? '', userThumb: profile?.picture, detail: profile?.short_bio }
}

/** The people whose name holds the typed text. */
export function filterParticipants(people: MentionParticipant[], search: string): MentionParticipant[] {
  const name = searchable(search)
  return people.filter(({ display }) => searchable(display).includes(name))
}

/** People of the whole network, found by the text typed after an "@". */
export function useUserMentionSearch() {
  const [searchString, setSearchString] = useState('')
  const searchQuery = withoutPatternSigns(searchString)
  const { data, previousData } = useSearchNetworkQuery({
    variables: { searchQuery },
    skip: !searchQuery,
  })
  const users = searchQuery ? (data ?? previousData)?.listUsers : undefined
  const searchResults = useMemo(() => compact(users ?? []).map(asParticipant), [users])
  return { setSearchString, searchResults }
}

/** The suggestions for a mention: from the given people, or from the whole network. */
export function useMentionSuggestions(people?: MentionParticipant[]) {
  const network = useUserMentionSearch()
  const [search, setSearch] = useState('')
  return people ? { setSearchString: setSearch, searchResults: filterParticipants(people, search) } : network
}
