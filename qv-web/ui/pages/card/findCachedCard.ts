import type { ApolloCache, Reference } from '@apollo/client'
import { ContentCardFragment, ContentCardReferenceFragment } from 'qv-core/graphql/card/generated/fragments'
import type { ContentCard } from '../../components/card/contentCard'

/** A card from the cache, if a list has loaded it completely. */
export function findCachedCard(cache: ApolloCache, url: string): ContentCard | undefined {
  const records = cache.extract() as Record<string, { url?: string; __ref?: Reference }>
  const id = Object.keys(records).find((key) => key.startsWith('ContentCard:') && records[key]?.url === url)
  if (!id) return undefined
  const card = cache.readFragment<ContentCardFragment>({ id, fragment: ContentCardFragment, fragmentName: 'ContentCardFragment' })
  const details = cache.readFragment<ContentCardReferenceFragment>({
    id,
    fragment: ContentCardReferenceFragment,
    fragmentName: 'ContentCardReferenceFragment',
  })
  return card && details ? { ...card, reference: details.reference } : undefined
}
