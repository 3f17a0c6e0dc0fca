import type { MentionParticipant } from 'editor/editorTypes'
import { useSearchNetworkQuery } from 'qv-core/graphql/user/generated/queries'
import { searchable } from 'qv-core/utilities/searchable'
import { useMemo, useState } from 'react'

const withoutPatternSigns = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '')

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
  const searchResults = useMemo(
    () =>
      (users ?? []).flatMap((user): MentionParticipant[] => {
        if (!user?._id) return []
        const { full_name, picture } = user.profile ?? {}
        return [{ id: user._id, key: user._id, display: full_name ?? '', userThumb: picture }]
      }),
    [users],
  )
  return { setSearchString, searchResults }
}

/** The suggestions for a mention: from the given people, or from the whole network. */
export function useMentionSuggestions(people?: MentionParticipant[]) {
  const network = useUserMentionSearch()
  const [search, setSearch] = useState('')
  return people ? { setSearchString: setSearch, searchResults: filterParticipants(people, search) } : network
}
