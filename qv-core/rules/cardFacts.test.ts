import { expect, it } from 'vitest'
import { isNews } from './cardFacts'

it.each<[string, boolean | null, boolean | null, boolean]>([
  ['text', null, null, true],
  ['text', null, false, false],
  ['text', true, false, true],
  ['text', false, true, false],
  ['linktile', null, true, false],
  ['survey', true, false, true],
  ['posting', true, true, false],
  ['chapter', true, true, false],
])('a card of type %s with displayInNewsfeed %s, in a chapter with %s, appears in newsfeeds: %s', (type, own, chapter, expected) =>
  expect(isNews(type, { displayInNewsfeed: own }, { displayInNewsfeed: chapter })).toBe(expected),
)
