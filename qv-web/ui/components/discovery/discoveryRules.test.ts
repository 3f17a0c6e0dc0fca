import type { TFunction } from 'i18next'
import { expect, test } from 'vitest'
import { COMMUNITY_SECONDARY_OPTIONS, COMMUNITY_VIEWS } from './communityViews'
import { getCoverKind } from './modal/coverKind'
import { getMatchColor, getMatches, type Recommendation } from './recommendations'

const t = ((_: string, text: string) => text) as unknown as TFunction

test('every view of the discovery page shows a list or recommendations, and there are four kinds of recommendations', () => {
  const views = COMMUNITY_VIEWS(t)
  expect(views.filter(({ query, recommendations }) => !query && !recommendations)).toEqual([])
  const queries = views.flatMap(({ recommendations }) => (recommendations ? JSON.stringify(recommendations.variables) : []))
  expect(new Set(queries).size).toBe(4)
  expect(COMMUNITY_SECONDARY_OPTIONS(t).map(({ url }) => url)).toEqual(['people', 'grouped', 'connections', 'following', 'followers'])
})

test("getMatches leaves out the user and everything that doesn't match", () => {
  const person = (_id: string, precision: number | null) =>
    ({ __typename: 'UserRecommendation', precision, user: { _id } }) as Recommendation
  const matches = getMatches([person('ada', 0.9), person('ben', 0), person('cem', null), person('dora', 0.2)], 'ada')
  expect(matches.map(({ source }) => source._id)).toEqual(['dora'])
})

test.each([
  [0.75, '#00BA88'],
  [0.7499, '#0094F6'],
  [0.5, '#0094F6'],
  [0.4999, '#F4B740'],
])('a match with precision %d has the colour %s', (precision, color) => expect(getMatchColor(precision)).toBe(color))

const effort = (type: string, posting?: string) => ({
  type: 'mobilization',
  mobilizationSettings: { efforts: [{ type, card: { postingSettings: { type: posting } } }] },
})

test.each([
  ['volunteer', effort('PLEDGE', 'VOLUNTEER')],
  ['actionCampaign', effort('PLEDGE')],
  ['mobilization', effort('EVENT')],
  ['link', { type: 'link' }],
])('getCoverKind returns %s for %j', (kind, card) => expect(getCoverKind(card as never)).toBe(kind))
