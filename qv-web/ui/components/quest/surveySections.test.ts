import { expect, test } from 'vitest'
import { getSurveySections } from './surveySections'

type Group = NonNullable<Parameters<typeof getSurveySections>[0]>

test("each answer to a group's survey is shown with its question", () => {
  const group = {
    profile: {
      customFields: [
        { values: [{ id: 'pets', type: 'dropdown', values: ['Cats', 'Bunnies'] }, null] },
        { values: [{ id: 'gone', type: 'shortanswer', values: null }] },
      ],
    },
    relevantSignupFields: [{ signupFields: [{ id: 'tea', prompt: 'Tea?' }] }, { signupFields: [{ id: 'pets', prompt: 'Which pets?' }] }],
  } as unknown as Group
  expect(getSurveySections(group)).toEqual([
    { type: 'dropdown', prompt: 'Which pets?', values: ['Cats', 'Bunnies'] },
    { type: 'shortanswer', prompt: undefined, values: [] },
  ])
  for (const groupWithoutAnswers of [undefined, { ...group, profile: { customFields: [] } } as unknown as Group]) {
    expect(getSurveySections(groupWithoutAnswers)).toMatchObject([{ prompt: 'Optimize Your Group' }])
  }
})
