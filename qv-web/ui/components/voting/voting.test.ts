import { expect, test } from 'vitest'
import type { ContentCard } from '../card/contentCard'
import { getCardAfterVote } from './voteAfter'
import { getActiveVoteTypes } from './voteTypes'

const card = (score: number, sentiment: boolean | null) =>
  ({ ratings_sentiment_score: score, loggedInUserVotes: { sentiment, quality: 3 } }) as ContentCard

test.each([
  [4, null, true, 5, true],
  [5, true, true, 4, null],
  [5, true, false, 3, false],
  [-1, false, false, 0, null],
])('with the score %s and the own vote %s, the vote %s changes the score to %s', (score, own, positive, next, ownNext) => {
  const after = getCardAfterVote(card(score, own), { type: 'SENTIMENT', positive })
  expect(after.ratings_sentiment_score).toBe(next)
  expect(after.loggedInUserVotes).toMatchObject({ sentiment: ownNext, quality: 3 })
})

test("a star rating doesn't change the votes up or down", () => {
  const after = getCardAfterVote(card(2, true), { type: 'QUALITY', starCount: 5 })
  expect(after).toMatchObject({ ratings_sentiment_score: 2, loggedInUserVotes: { sentiment: true, quality: 5 } })
})

test('only the active vote types are offered', () => {
  expect(getActiveVoteTypes({ QUALITY: { active: true }, RELEVANCE: { active: false }, SENTIMENT: { active: true } })).toEqual([
    'SENTIMENT',
    'QUALITY',
  ])
  expect(getActiveVoteTypes(undefined)).toEqual([])
})
