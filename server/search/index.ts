// `indexContent.ts` says what of each collection can be found and keeps the index in step with every write. Words that find
// nothing are taken for those of the index that they are most like.

import { wordsOf } from 'qv-core/rules/searchText'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { plainText } from '../input/plainText'
import { highlights } from './highlights'
import { publicBio, textsOfCard } from './indexContent'
import { type Hit, runSearch } from './runSearch'

/** The texts of a hit that a search can have found. */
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
