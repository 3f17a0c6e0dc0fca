import { expect, test } from 'vitest'
import { canApply, canWorkOnTasks, getPostingDetails, postedFromNow, showsDetails, toPostingValues } from './posting'

test('a posting keeps what was answered, with the labels that its form gives', () => {
  const field = (id: string, type: 'shortanswer' | 'uploadFile' | 'numberslider', customText = ' ') => ({ id, type, customText }) as never
  const steps = [
    { fields: [field('postingImage', 'uploadFile'), field('jobIndustry', 'shortanswer', 'Industry'), field('jobTerm', 'shortanswer')] },
    { fields: [field('numberGoals', 'numberslider')] },
  ]
  expect(toPostingValues(steps, { postingImage: '/files/a.png', jobIndustry: 'Food', jobTerm: '  ' })).toMatchObject([
    { id: 'postingImage', type: 'shortanswer', customText: null, values: ['/files/a.png'] },
    { id: 'jobIndustry', customText: 'Industry', values: ['Food'] },
    { id: 'numberGoals', values: ['1'] },
  ])
})

test('long texts come first, and nothing from the header comes again', () => {
  const values = ['jobTitle', 'numberGoals', 'jobBenefit'].map((id) => ({ id, values: ['x'] }))
  expect(getPostingDetails(values).map(({ title }) => title)).toEqual(['Additional Benefits', 'Number of Positions'])
})

test.each([
  [0, 'just now'],
  [61 / 60, '1 hour ago'],
  [49, '2 days ago'],
  [24 * 61, '2 months ago'],
  [24 * 800, '2 years ago'],
])('a posting that is %f hours old says how long it has been there', (hours, age) =>
  expect(postedFromNow(new Date(Date.now() - hours * 3_600_000))).toBe(age),
)

test.each([
  ['a visitor', { isLoggedIn: false }, false, false, false],
  ['somebody new', {}, true, true, false],
  ['somebody new, too late', { status: 'CLOSED' }, false, false, false],
  ['an applicant', { applyStatus: 'OPEN', status: 'CLOSED' }, false, true, false],
  ['who has got a place', { applyStatus: 'ACCEPTED', status: 'CLOSED' }, false, true, true],
  ['somebody who was rejected', { applyStatus: 'REJECTED' }, false, true, false],
  ['an editor', { isEditor: true, status: 'CLOSED' }, false, true, true],
] as const)('what %s may do with a posting', (_, situation, applies, reads, works) => {
  const whole = { isLoggedIn: true, isEditor: false, status: 'OPEN', ...situation } as const
  expect([canApply(whole), showsDetails(whole), canWorkOnTasks(whole)]).toEqual([applies, reads, works])
})
