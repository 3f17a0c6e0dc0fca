import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { CARD_CHANNEL } from '../../card/cardTypes'
import type { ContentCard } from '../../card/contentCard'
import type { Group } from '../../group/group'
import type { Channel, SuggestedEntity } from './formatSearchResult'
import type { SuggestionKind } from './suggestedSearchTabs'

const MAX_ROWS = 11

interface OwnRecords {
  groups?: readonly Group[] | null
  people?: readonly UserFragment[] | null
  cards?: readonly ContentCard[] | null
}

/** A link that has already been chosen. */
export type ChosenLink = { url?: string | null } | null | undefined

/** Suggestions from the user's own groups, people and cards, without existing choices. */
export function getSuggestions(
  { groups, people, cards }: OwnRecords,
  chosen: readonly ChosenLink[] | null | undefined,
): Record<SuggestionKind, SuggestedEntity[]> {
  const chosenUrls = new Set(chosen?.map((link) => link?.url))
  const isNew = ({ _id, url }: { _id: string; url?: string | null }) => !chosenUrls.has(_id) && !(url && chosenUrls.has(url))

  const channels: Channel[] = []
  const newGroups: Group[] = []
  for (const group of groups ?? []) {
    if (newGroups.length === MAX_ROWS) break
    if (isNew(group)) newGroups.push(group)
    const newChannels = (group.channelsBook?.children ?? []).filter((channel) => channel !== null && isNew(channel))
    const groupSource = { profile: group.profile }
    channels.push(
      ...newChannels.map(
        (channel) => ({ ...channel!, type: CARD_CHANNEL, reference: { ...channel?.reference, groupSource } }) satisfies Channel,
      ),
    )
  }
  return {
    Groups: newGroups,
    Channels: channels.slice(0, MAX_ROWS),
    Profiles: (people ?? []).filter(isNew),
    Cards: (cards ?? []).filter(isNew),
  }
}
