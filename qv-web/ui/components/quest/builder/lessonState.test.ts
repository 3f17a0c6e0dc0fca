import { expect, test } from 'vitest'
import { getLessonState, getNewStep, matchCourseLevels } from './lessonState'

const SAIL = { title: 'A sail', description: 'It pulls.', image: '/sail.png' }

test.each([
  ['a level was added', [{ title: 'Cut' }, { title: 'Sew' }], [SAIL], [SAIL, { title: 'Sew', description: '', image: '' }]],
  ['a level was removed', [{ title: 'Cut' }], [SAIL, SAIL], [SAIL]],
  ['all levels were removed', [], [SAIL], []],
  ['the creation is new', [{ title: 'Cut' }], undefined, [{ title: 'Cut', description: '', image: '' }]],
])('a creation has a state for every level of its course: %s', (_, course, levels, expected) =>
  expect(matchCourseLevels(course, levels)).toEqual(expected),
)

test('the questions of a course keep their ids, and a level without steps gets an empty first step', () => {
  const levels = [{ title: 'Cut', preSurvey: [{ __typename: 'SurveyQuestion', _id: 'q', type: 'Image', prompt: 'Show it' }] }]
  const { courseItems } = getLessonState({ courseItems: { people: '2+', levels } } as unknown as Parameters<typeof getLessonState>[0])
  const preSurvey = [{ _id: 'q', type: 'Image', prompt: 'Show it' }]
  expect(courseItems).toEqual({ people: '2+', levels: [{ title: 'Cut', steps: [getNewStep(1)], preSurvey, postSurvey: [] }] })
})
