import type { MentionParticipant } from 'editor/editorTypes'
import i18next from 'i18next'
import { ConnectionStatus } from 'qv-core/graphql/generated/schemaTypes'
import { useSearchNetworkQuery } from 'qv-core/graphql/user/generated/queries'
import { toSearchText } from 'qv-core/rules/searchText'
import { compact } from 'qv-core/utilities/objects'
import { useMemo, useState } from 'react'

const withoutRegexCharacters = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '')

type Text = string | null
type MentionedUser = {
  _id: string
  profile?: {
    full_name?: Text
    picture?: Text
    short_bio?: Text
    nickname?: Text
    organization?: { name?: Text } | null
    country?: Text
    loggedInUserConnectionStatus?: ConnectionStatus | null
  } | null
}

export function asParticipant({ _id, profile }: MentionedUser): MentionParticipant {
  const { full_name, picture, short_bio, nickname, organization, country, loggedInUserConnectionStatus: status } = profile ?? {}
  const connected = status === ConnectionStatus.Connected ? i18next.t('common:connected', 'Connected') : undefined
  const detail = short_bio || nickname || organization?.name || country || connected
  return { id: _id, key: _id, display: full_name ?? '', userThumb: picture, detail }
}

/** People whose name contains the typed text. */
export function filterParticipants(people: MentionParticipant[], search: string): MentionParticipant[] {
  const name = toSearchText(search)
  return people.filter(({ display }) => toSearchText(display).includes(name))
}

/** The query for "@" without a name: some people to start with. */
const FIRST_PEOPLE = { searchQuery: ' ' }

/**
 * Finds people in the whole network by the text after an "@". Some are loaded before the user types, and previous results are used until
 * new ones arrive.
 */
export function useUserMentionSearch(isWriting = true) {
  const [searchString, setSearchString] = useState('')
  const searchQuery = withoutRegexCharacters(searchString)
  const first = useSearchNetworkQuery({ variables: FIRST_PEOPLE, skip: !isWriting })
  const { data, previousData, loading } = useSearchNetworkQuery({ variables: { searchQuery }, skip: !isWriting || !searchQuery })
  const found = data?.listUsers
  const previous = previousData?.listUsers ?? first.data?.listUsers
  const participants = useMemo(
    () => (found ? compact(found).map(asParticipant) : filterParticipants(compact(previous ?? []).map(asParticipant), searchQuery)),
    [found, previous, searchQuery],
  )
  return { onMentionInput: setSearchString, participants, isSearching: loading && !found }
}

/** Suggestions for mentions, from the given people or the whole network. `onSearch` gets the typed name, so that it can add more people. */
export function useMentionSuggestions(people?: MentionParticipant[], onSearch?: (name: string) => void) {
  const network = useUserMentionSearch(!people)
  const [search, setSearch] = useState('')
  if (!people) return network
  return {
    participants: filterParticipants(people, search),
    onMentionInput(name: string) {
      setSearch(name)
      onSearch?.(name)
    },
  }
}
