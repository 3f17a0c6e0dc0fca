import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import type { ContentCard } from './contentCard'

/** The initial filter of a chapter. */
export function getDefaultFilter({
  library_settings,
}: {
  library_settings?: Partial<NonNullable<ContentCard['library_settings']>> | null
}): FilterType {
  const { defaultFilter, filterTypes } = library_settings ?? {}
  const preferred = defaultFilter || FilterType.Top
  return !filterTypes || filterTypes.includes(preferred) ? preferred : (filterTypes[0] ?? FilterType.Top)
}
