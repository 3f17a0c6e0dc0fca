import { SearchType } from 'qv-core/graphql/generated/schemaTypes'
import type { ComponentType } from 'react'
import { DocumentIcon, GridIcon, HashIcon, PeopleIcon, PersonIcon } from '../../../dsc/icons'

export type SuggestedSearchTab = 'All' | 'Channels' | 'Groups' | 'Profiles' | 'Cards'
/** The types that can be suggested. */
export type SuggestionKind = Exclude<SuggestedSearchTab, 'All'>

interface TabOptions {
  /** The types to search for in this tab. The "All" tab searches for the first type of each offered tab. */
  filter: SearchType[]
  icon: ComponentType
  text: string
}

export const SUGGESTED_SEARCH_TABS: Record<SuggestedSearchTab, TabOptions> = {
  All: { filter: [], icon: GridIcon, text: 'common:imports.qvWeb.ui.components.search.tabs.all' },
  Channels: { filter: [SearchType.Collection], icon: HashIcon, text: 'common:imports.qvWeb.ui.components.search.tabs.channels' },
  Groups: { filter: [SearchType.Group], icon: PeopleIcon, text: 'common:imports.qvWeb.ui.components.search.tabs.groups' },
  Profiles: { filter: [SearchType.User], icon: PersonIcon, text: 'common:imports.qvWeb.ui.components.search.tabs.profiles' },
  Cards: { filter: [SearchType.Post], icon: DocumentIcon, text: 'common:imports.qvWeb.ui.components.search.tabs.cards' },
}

/** The types that the server searches for in a tab. */
export const getTabFilter = (tab: SuggestedSearchTab, offered: readonly SuggestedSearchTab[]): SearchType[] =>
  tab === 'All' ? offered.flatMap((name) => SUGGESTED_SEARCH_TABS[name].filter.slice(0, 1)) : SUGGESTED_SEARCH_TABS[tab].filter
