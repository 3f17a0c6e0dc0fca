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

test('the details of a job posting begin with its long texts, and leave out what its header shows', () => {
  const values = ['jobTitle', 'numberGoals', 'jobBenefit'].map((id) => ({ id, values: ['x'] }))
  expect(getPostingDetails(values).map(({ title }) => title)).toEqual(['Additional Benefits', 'Number of Positions'])
})

test.each([
  [0, 'just now'],
  [61 / 60, '1 hour ago'],
  [49, '2 days ago'],
  [24 * 61, '2 months ago'],
  [24 * 800, '2 years ago'],
])('the age of a posting after %f hours is "%s"', (hours, age) => expect(postedFromNow(new Date(Date.now() - hours * 3_600_000))).toBe(age))

test.each([
  ['a visitor', false, false, false, { isLoggedIn: false }],
  ['a new user', true, true, false, {}],
  ['a new user at a closed posting', false, false, false, { status: 'CLOSED' }],
  ['an applicant at a closed posting', false, true, false, { applyStatus: 'OPEN', status: 'CLOSED' }],
  ['an accepted applicant', false, true, true, { applyStatus: 'ACCEPTED', status: 'CLOSED' }],
  ['a rejected applicant', false, true, false, { applyStatus: 'REJECTED' }],
  ['an editor', false, true, true, { isEditor: true, status: 'CLOSED' }],
] as const)('%s can apply: %s, can see the details: %s, can work on tasks: %s', (_, applies, reads, works, context) => {
  const whole = { isLoggedIn: true, isEditor: false, status: 'OPEN', ...context } as const
  expect([canApply(whole), showsDetails(whole), canWorkOnTasks(whole)]).toEqual([applies, reads, works])
})
