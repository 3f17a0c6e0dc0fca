import { expect, test } from 'vitest'
import { canApply, canWorkOnTasks, getPostingDetails, postedFromNow, showsDetails, toPostingValues } from './posting'

test('a posting stores its answers with the labels from its form', () => {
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

test('long texts come first, and header fields are left out of the details', () => {
  const values = ['jobTitle', 'numberGoals', 'jobBenefit'].map((id) => ({ id, values: ['x'] }))
  expect(getPostingDetails(values).map(({ title }) => title)).toEqual(['Additional Benefits', 'Number of Positions'])
})

test.each([
  [0, 'just now'],
  [61 / 60, '1 hour ago'],
  [49, '2 days ago'],
  [24 * 61, '2 months ago'],
  [24 * 800, '2 years ago'],
])('the age of a posting after %f hours', (hours, age) => expect(postedFromNow(new Date(Date.now() - hours * 3_600_000))).toBe(age))

test.each([
  ['a visitor', { isLoggedIn: false }, false, false, false],
  ['a new user', {}, true, true, false],
  ['a new user at a closed posting', { status: 'CLOSED' }, false, false, false],
  ['an applicant at a closed posting', { applyStatus: 'OPEN', status: 'CLOSED' }, false, true, false],
  ['an accepted applicant', { applyStatus: 'ACCEPTED', status: 'CLOSED' }, false, true, true],
  ['a rejected applicant', { applyStatus: 'REJECTED' }, false, true, false],
  ['an editor', { isEditor: true, status: 'CLOSED' }, false, true, true],
] as const)('whether %s can apply, see the details and work on tasks', (_, context, applies, reads, works) => {
  const whole = { isLoggedIn: true, isEditor: false, status: 'OPEN', ...context } as const
  expect([canApply(whole), showsDetails(whole), canWorkOnTasks(whole)]).toEqual([applies, reads, works])
})
