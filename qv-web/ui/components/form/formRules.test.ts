import { expect, it } from 'vitest'
import { getActiveQuestions, isPanelReady, withAnswer } from './answers'
import { findValue } from './findValue'
import type { PanelConditionSpec, PredicateSpec, QuestionSpec } from './formSchema'
import { choosePanelAction, evaluatePredicates } from './panelAction'

it.each([
  ['GREATER_THAN', 5, 3, true],
  ['GREATER_THAN', '5', 3, true],
  ['GREATER_THAN', 'many', 3, false],
  ['GREATER_THAN', undefined, 3, false],
  ['LESS_THAN_OR_EQUALS', 3, 3, true],
  ['LESS_THAN', null, 3, false],
  ['EQUALS', '1', 1, false],
  ['NOT_EQUALS', '1', 1, true],
  ['EXISTS', false, undefined, true],
  ['EXISTS', undefined, undefined, false],
  ['DOES_NOT_EXIST', undefined, undefined, true],
  [undefined, 'yes', 'yes', true],
  ['UNKNOWN', 'yes', 'no', false],
] as [PredicateSpec['type'], unknown, unknown, boolean][])(
  'the predicate %s with the answer %j and the value %j is %s',
  (type, answer, value, expected) => {
    expect(evaluatePredicates([{ questionId: 'it', type, value }], { it: answer })).toBe(expected)
  },
)

it('the last matching condition decides the action of the main button', () => {
  const goTo = (target: string, test: Partial<PanelConditionSpec>): PanelConditionSpec => ({ action: 'GOTO', target, ...test })
  const action = {
    default: { action: 'GOTO' as const, target: 'usual' },
    conditions: [
      goTo('template', { predicates: [{ questionId: 'template', type: 'EXISTS' }] }),
      goTo('big', { questionId: 'size', value: 'big' }),
      goTo('small', { questionId: 'size', value: 'small' }),
    ],
  }
  const target = (answers: object) => choosePanelAction(action, { ...answers }).target
  expect([{}, { template: 1 }, { template: 1, size: 'big' }, { size: 'medium' }].map(target)).toEqual(['usual', 'template', 'big', 'usual'])
})

const followUp: QuestionSpec = { questionId: 'people', input: { required: true } }
const reason: QuestionSpec = {
  questionId: 'reason',
  input: { required: true, options: [{ value: 1, text: 'Workshop', conditionalQuestions: [followUp] }] },
}

it.each([
  [{}, ['reason']],
  [{ reason: '1' }, ['reason', 'people']],
  [{ reason: [2, 1] }, ['reason', 'people']],
  [{ reason: 2 }, ['reason']],
])('with the answers %j, the questions %j are active', (answers, ids) => {
  expect(getActiveQuestions([reason], answers).map(({ questionId }) => questionId)).toEqual(ids)
})

const invalid = [{ type: 'isEmail', message: 'no' }]
it.each([
  ['a required question has no answer', false, {}, {}],
  ['the required question is answered', true, { reason: 2 }, {}],
  ['the answer is invalid', false, { reason: 2 }, { reason: invalid }],
  ['only inactive questions and those of other panels have invalid answers', true, { reason: 2 }, { people: invalid, email: invalid }],
  ['a question that depends on the chosen option has an invalid answer', false, { reason: 1 }, { people: invalid }],
])('when %s, isPanelReady is %s', (_case, isReady, answers, errors) => {
  expect(isPanelReady([{ questionSetId: 'set', questions: [reason] }], answers, errors)).toBe(isReady)
})

it('a cleared text is removed from the answers of a form, a cleared checkbox is kept as undefined', () => {
  expect(withAnswer({ name: 'Ada', age: 3 }, 'name', '')).toEqual({ age: 3 })
  expect(Object.keys(withAnswer({}, 'rules', undefined))).toEqual(['rules'])
})

it('findValue searches nested records depth-first', () => {
  const store = { group: { data: { shelf: 1 } }, shelf: 2 }
  expect([findValue(store, 'shelf'), findValue(store, 'book'), findValue(undefined, 'shelf')]).toEqual([1, undefined, undefined])
})
