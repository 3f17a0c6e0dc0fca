// `indexContent.ts` defines what can be found, and updates the index with every write. If a search finds nothing, it is repeated with
// similar words from the index.

import { wordsOf } from 'qv-core/rules/searchText'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { plainText } from '../input/plainText'
import { highlights } from './highlights'
import { publicBio, textsOfCard } from './indexContent'
import { type Hit, runSearch } from './runSearch'

/** The texts of a hit that may contain the search words. */
function textsOf({ entity }: Hit): Record<string, string | null | undefined> {
  if ('profile' in entity) return { 'profile.full_name': entity.profile.full_name, 'profile.short_bio': publicBio(entity) }
  if ('url' in entity) return { title: entity.title, prompt: entity.prompt, ...textsOfCard(entity) }
  return 'text' in entity ? { text: plainText(entity.text) } : { body: plainText(entity.body) }
}

export const searchResolvers: Resolvers = {
  Query: {
    runSearchJob(_, { input }, { viewer }) {
      ensure(!input.userId || input.userId === viewer?._id, 'People can only search for themselves.')
      const { hits, ...page } = runSearch(viewer, input)
      const results = hits.map((hit) => ({ ...hit, highlights: () => highlights(textsOf(hit), wordsOf(input.text)) }))
      return { text: input.text, limit: input.limit, results: { ...page, results } }
    },
  },
}
