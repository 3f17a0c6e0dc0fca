import type { TFunction } from 'i18next'
import { SearchScopeType } from 'qv-core/graphql/generated/schemaTypes'
import { getPostTypeLabel } from '../card/postTypeLabel'
import type { CurrentSearchScope } from './searchState'

type Text = string | null

interface SearchableRecord {
  __typename?: string
  _id: string
  type?: Text
  title?: Text
  profile?: { full_name?: Text } | null
}

/** The scope that limits the search to a group or card. */
export const getScopeOf = ({ __typename, _id, type, title, profile }: SearchableRecord): CurrentSearchScope =>
  __typename === 'Group'
    ? { title: profile?.full_name ?? '', type: 'Group', scope: { type: SearchScopeType.Group, groupId: _id } }
    : { title: title ?? '', type: type ?? '', scope: { type: SearchScopeType.Contentcard, cardUrl: _id } }

export const getScopeLabel = ({ type }: CurrentSearchScope, t: TFunction) => getPostTypeLabel({ type: type.toLowerCase() }, t)
