import { expect, test } from 'vitest'
import { getAnswers, getGroupSurveys, getPercentComplete, type Survey, toValue, withAnswers } from './surveys'

const question = (id: string) => ({ id, prompt: id })
const group = (_id: string, recommendations: boolean, ...ids: string[]) =>
  ({ _id, settings: { recommendations, customSignupFields: ids.map(question) } }) as never
const survey = (parentUrl: string, ...ids: string[]): Survey => ({
  parentUrl,
  manager: parentUrl === 'root' ? 'platform' : 'group',
  fields: ids.map(question) as never,
})

test('each group that gives recommendations and asks questions has one survey', () => {
  const groups = [group('a', true, 'q'), group('b', false, 'q'), group('c', true), group('a', true, 'q'), null]
  expect(getGroupSurveys(groups).map(({ parentUrl }) => parentUrl)).toEqual(['a'])
})

const value = (text: string) => toValue('q', text, 'shortanswer')
const own = { manager: 'group' as const, parentGroup: { _id: 'a' }, values: [value('own')] }
const draft = { manager: 'group' as const, parentUrl: 'a', values: [value('written')] }
const platform = { manager: 'platform' as const, values: [value('platform')] }

test.each([
  ['its own stored answers', survey('a'), [platform, own], ['own']],
  ['the answers in the draft of a post rather than stored ones', survey('a'), [draft, own], ['written']],
  ['the platform answers if it is the platform survey', survey('root'), [own, platform], ['platform']],
  ['no answers to other surveys', survey('b'), [own, platform], undefined],
])('a survey shows %s', (_name, chosen, answers, expected) => expect(getAnswers(chosen, answers)[0]?.values).toEqual(expected))

test('a new answer to a survey question replaces the earlier one', () => {
  const given = withAnswers([value('early'), toValue('r', ['x'], 'dropdown')], [value('late')])
  expect(given.map(({ id, values }) => [id, values])).toEqual([
    ['r', ['x']],
    ['q', ['late']],
  ])
  expect(getPercentComplete(survey('root', 'q', 'r', 's', 't'), given, 'card')).toBe(50)
})
