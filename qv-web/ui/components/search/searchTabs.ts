import { SearchType } from 'qv-core/graphql/generated/schemaTypes'
import { CARD_BOOK, CARD_CHAPTER } from '../card/cardTypes'
import { type CurrentSearchScope, DEFAULT_SEARCH_FILTER } from './searchState'

export interface SearchTab {
  label: string
  /** Also identifies the tab: it is active while the search uses this very array. */
  filter: readonly SearchType[]
}

/** The best results of every type. */
const TOP_TAB: SearchTab = { label: 'Top', filter: DEFAULT_SEARCH_FILTER }

export const SEARCH_TYPE_LABELS: readonly SearchTab[] = [
  { label: 'People', filter: [SearchType.User] },
  { label: 'Groups', filter: [SearchType.Group] },
  { label: 'Collections', filter: [SearchType.Collection] },
  { label: 'Content', filter: [SearchType.Post] },
  { label: 'Prompts', filter: [SearchType.Prompt] },
  { label: 'Messages', filter: [SearchType.Message] },
  { label: 'Comments', filter: [SearchType.Comment] },
]

const isOfNetwork = ({ filter }: SearchTab) => filter[0] === SearchType.User || filter[0] === SearchType.Group

/** Books and chapters contain no people or groups. */
export const getSearchTabs = (scope?: CurrentSearchScope): SearchTab[] => {
  const isBook = scope?.type === CARD_BOOK || scope?.type === CARD_CHAPTER
  return [TOP_TAB, ...SEARCH_TYPE_LABELS.filter((tab) => !isBook || !isOfNetwork(tab))]
}
