import { CardEngagementType, CardVoteType, FilterType, ReferenceType, ViewType } from 'qv-core/graphql/generated/schemaTypes'
import type { Choice } from '../../../editing/inputs'
import { getFilterLabel } from '../../filterLabel'
import { cardTypeText, formText } from '../texts'

// The options for chapters, books and shelves, in display order.

export const VOTES: Choice[] = [
  { value: CardVoteType.Relevance, text: formText('relevance') },
  { value: CardVoteType.Quality, text: formText('quality') },
  { value: CardVoteType.Sentiment, text: formText('sentiment') },
]

export const ENGAGEMENTS: Choice[] = [
  { value: CardEngagementType.Comment, text: formText('comments') },
  { value: CardEngagementType.Share, text: formText('share') },
  { value: CardEngagementType.Heart, text: formText('heart') },
]

export const FILTERS: Choice[] = [
  FilterType.Top,
  FilterType.Live,
  FilterType.Az,
  FilterType.Leaderboard,
  FilterType.Vote,
  FilterType.Ordered,
  FilterType.Archived,
  FilterType.OldestFirst,
  FilterType.Upcoming,
  FilterType.Past,
].map((value) => ({ value, text: (t) => getFilterLabel(t, value) ?? value }))

export const VIEWS: Choice[] = [
  { value: ViewType.Fullview, text: formText('settings.fullview') },
  { value: ViewType.Listview, text: formText('settings.listview') },
]

export const REFERENCES: Choice[] = [
  { value: ReferenceType.Group, text: cardTypeText('group') },
  { value: ReferenceType.Book, text: cardTypeText('collection') },
  { value: ReferenceType.Chapter, text: cardTypeText('channel') },
  { value: ReferenceType.Prompt, text: formText('settings.prompt') },
]
