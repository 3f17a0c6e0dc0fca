import { InMemoryCache } from '@apollo/client'
import { POSSIBLE_TYPES } from 'qv-core/client/possibleTypes'
import { dataIdFromObject, TYPE_POLICIES } from 'qv-core/client/typePolicies'
import { GetChapterChildren } from 'qv-core/graphql/card/generated/queries'
import { ask } from 'server/testing/api'
import { addPosts, openTestGroup } from 'server/testing/testGroup'
import { expect, test } from 'vitest'
import { findCachedCard } from './findCachedCard'

test('a card that was loaded with its chapter can be opened from the cache', async () => {
  const { chapter } = openTestGroup()
  addPosts(chapter, 'alders', 'bats')
  const variables = { url: chapter.url, limit: 10 }
  const cache = new InMemoryCache({ possibleTypes: POSSIBLE_TYPES, typePolicies: TYPE_POLICIES, dataIdFromObject })
  // Adds `__typename` to every selection, as Apollo does for real queries.
  const document = cache.transformDocument(GetChapterChildren) as typeof GetChapterChildren
  cache.writeQuery({ query: GetChapterChildren, variables, data: await ask('ben', document, variables) })

  expect(findCachedCard(cache, 'bats')).toMatchObject({ title: 'bats', reference: { chapterSource: { title: 'Valley' } } })
  expect(findCachedCard(cache, 'cats')).toBeUndefined()
})
