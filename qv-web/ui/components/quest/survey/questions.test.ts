import { expect, test } from 'vitest'
import { getAnswerDetails, toSubmitEvent } from './answerDetails'
import {
  answersForQuestions,
  defaultAnswer,
  getChoices,
  questionHasField,
  questionToFormState,
  type StoredAnswer,
  type SurveyQuestion,
  withType,
} from './questions'

const question = (fields: object) => ({ _id: 'q', ...fields }) as SurveyQuestion

test.each([
  [{ type: 'Text', subtype: 'ThreeBoxAnswer' }, ['', '', '']],
  [{ type: 'Text' }, ''],
  [{ type: 'ImageOrText' }, { type: '', value: '' }],
  [{ type: 'Slider', subtype: 'Numeric', range: [0, 10] }, 3],
  [{ type: 'MultipleChoice' }, ''],
])('the default answer to %o is %o', (fields, answer) => expect(defaultAnswer(question(fields))).toEqual(answer))

test.each([
  ['a stored answer is kept', { type: 'Text' }, 'A bench', 'A bench'],
  ['an empty answer is replaced by the default', { type: 'Slider', subtype: 'Numeric' }, '', 3],
  ['0 is kept if the slider starts at 0', { type: 'Slider', subtype: 'Numeric', range: [0, 7] }, 0, 0],
  ['0 is replaced by the default if the slider starts at 1', { type: 'Slider', subtype: 'Emotional', range: [0, 7] }, 0, 3],
])('the answer that is shown at first: %s', (_, fields, answer, shown) =>
  expect(answersForQuestions([question(fields)], [{ questionId: 'q', answer } as StoredAnswer])).toEqual([shown]),
)

test('blank choices of a survey question are left out', () =>
  expect(getChoices({ answers: ['Yes', '', 'No', ' '] })).toEqual(['Yes', 'No']))

test('the analytics event for a sent answer contains the duration, and whether the answer is correct if that is known', () => {
  const questions = [question({ type: 'MultipleChoice', correctAnswer: 'Air', skill: 'Cognitive' }), question({ type: 'Text' })]
  const timings = [{ timeStarted: new Date(1000), timeFinished: new Date(3500) }, {}]
  const [choice, text] = getAnswerDetails(questions, ['Trees', 'x'], timings).map((detail) => toSubmitEvent(detail, 'A kite pre-survey'))
  expect(choice).toMatchObject({ correct: 'false', skillAddressed: 'Cognitive', answer: '"Trees"', duration: 2500 })
  expect(text).toMatchObject({ correct: '', timeStarted: '', duration: 0 })
})

test.each([
  [{ type: 'Text', subtype: 'LongAnswer' }, 'Slider', { subtype: 'Emotional', range: [1, 5] }],
  [{ type: 'Slider', subtype: 'Emotional', range: [0, 10] }, 'Text', { subtype: 'ShortAnswer', range: [0, 10] }],
  [{ type: 'Slider', subtype: 'Numeric', range: [0, 3] }, 'Slider', { subtype: 'Numeric', range: [0, 3] }],
  [{ type: 'Text', subtype: 'LongAnswer' }, 'Image', { subtype: null, range: undefined }],
] as const)('withType turns %o into a question of the type %s', (fields, type, expected) => {
  expect(withType(questionToFormState(question(fields)), type)).toEqual({ _id: 'q', type, ...expected })
  expect(questionHasField(type)('range')).toBe(type === 'Slider')
})
