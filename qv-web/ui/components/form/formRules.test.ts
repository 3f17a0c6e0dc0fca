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
] as [PredicateSpec['type'], unknown, unknown, boolean][])('%s: answer %j, value %j', (type, answer, value, expected) => {
  expect(evaluatePredicates([{ questionId: 'it', type, value }], { it: answer })).toBe(expected)
})

it('the last condition that holds decides what the main button does', () => {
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

const further: QuestionSpec = { questionId: 'people', input: { required: true } }
const reason: QuestionSpec = {
  questionId: 'reason',
  input: { required: true, options: [{ value: 1, text: 'Workshop', conditionalQuestions: [further] }] },
}

it.each([
  [{}, ['reason']],
  [{ reason: '1' }, ['reason', 'people']],
  [{ reason: [2, 1] }, ['reason', 'people']],
  [{ reason: 2 }, ['reason']],
])('with the answers %j it asks %j', (answers, asked) => {
  expect(getActiveQuestions([reason], answers).map(({ questionId }) => questionId)).toEqual(asked)
})

const wrong = [{ type: 'isEmail', message: 'no' }]
it.each([
  ['a required question is open', {}, {}, false],
  ['it is answered', { reason: 2 }, {}, true],
  ['its answer is wrong', { reason: 2 }, { reason: wrong }, false],
  ['a question that is no longer asked, and one of another panel, are wrong', { reason: 2 }, { people: wrong, email: wrong }, true],
  ['a chosen option asks something that is wrong', { reason: 1 }, { people: wrong }, false],
])('the way on: %s', (_case, answers, errors, isOpen) => {
  expect(isPanelReady([{ questionSetId: 'set', questions: [reason] }], answers, errors)).toBe(isOpen)
})

it('an emptied answer goes, a cleared tick stays', () => {
  expect(withAnswer({ name: 'Ada', age: 3 }, 'name', '')).toEqual({ age: 3 })
  expect(Object.keys(withAnswer({}, 'rules', undefined))).toEqual(['rules'])
})

it('finds a value at any depth, the first member first', () => {
  const store = { group: { data: { shelf: 1 } }, shelf: 2 }
  expect([findValue(store, 'shelf'), findValue(store, 'book'), findValue(undefined, 'shelf')]).toEqual([1, undefined, undefined])
})
