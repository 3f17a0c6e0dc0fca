import { expect, it } from 'vitest'
import { fieldKey } from '../customStep/answers'
import { answersInput, hasMissingAnswers, questionPages, type SignupQuestion } from './questionPages'

const fields = (count: number, more: object = {}) =>
  Array.from({ length: count }, (_, index) => ({ id: `q${index}`, type: 'shortanswer', ...more }))

const groupWith = (own: object[], inherited: object[] = []) =>
  ({
    _id: 'g1',
    relevantSignupFields: [
      { parentGroup: { _id: 'g1' }, manager: 'group', signupFields: own },
      { parentGroup: { _id: 'g0' }, manager: 'group', signupFields: inherited },
    ],
  }) as never

const libraryWith = (customSignupFields: object[]) => ({ url: 'harbour', library_settings: { customSignupFields } }) as never

const visitor = { isLoggedIn: false, hasRoles: false }
const member = { isLoggedIn: true, hasRoles: false }

it.each([
  ['six questions of the group', [4, 2], groupWith(fields(6)), visitor],
  ['nine questions of the group', [6, 3], groupWith(fields(9)), visitor],
  ['questions of the group and of its parent', [4, 3], groupWith(fields(4), fields(3)), visitor],
  ["questions that aren't asked at sign-up", [], groupWith(fields(3, { showOnSignup: false })), visitor],
  ["a member's questions that aren't asked at sign-up", [3], groupWith(fields(3, { showOnSignup: false })), member],
  ['questions of unsupported types', [], groupWith([{ type: 'uploadFile' }, { type: 'choose_role' }]), visitor],
  ['choices without options', [], groupWith([{ type: 'dropdown' }, { type: 'dropdown', options: [' '] }]), visitor],
  ['a choice that accepts other answers', [1], groupWith([{ type: 'dropdown', allowOther: true }]), visitor],
  ['no questions', [], undefined, visitor],
  ['questions of a library', [3], undefined, { ...visitor, library: libraryWith(fields(3)) }],
])('the sign-up splits %s into pages with %j questions', (_, sizes, group, context) => {
  expect(questionPages(group, context).map(({ questions }) => questions.length)).toEqual(sizes)
})

const question = (id: string, parentUrl: string, more: object = {}) =>
  ({ id, type: 'shortanswer', required: true, asker: { parentUrl, manager: 'group' }, ...more }) as SignupQuestion

it.each([
  ['no answer', true, {}],
  ['an empty answer', true, { a: { value: [''], question: question('a', 'g1') } }],
  ['an answer', false, { a: { value: 'yes', question: question('a', 'g1') } }],
])('hasMissingAnswers for a required question with %s is %s', (_, isMissing, answers) => {
  expect(hasMissingAnswers({ questions: [question('a', 'g1')], isGroupQuestionStep: true }, answers)).toBe(isMissing)
})

it('sign-up answers are grouped by the group or library that asked the questions', () => {
  const answers = {
    a: { value: 'red', question: question('a', 'g1', { defaultComparator: 'NONE' }) },
    b: { value: ['x', 'y'], question: question('b', 'g0') },
    c: { value: 'blue', question: question('c', 'g1') },
  }
  expect(answersInput(answers)).toEqual([
    {
      parentUrl: 'g1',
      manager: 'group',
      values: [
        { id: 'a', type: 'shortanswer', comparator: 'NONE', values: ['red'] },
        { id: 'c', type: 'shortanswer', comparator: 'MULTI_AND_POS', values: ['blue'] },
      ],
    },
    { parentUrl: 'g0', manager: 'group', values: [{ id: 'b', type: 'shortanswer', comparator: 'MULTI_AND_POS', values: ['x', 'y'] }] },
  ])
})

it('a question with the same id in two groups has an answer for each of them', () => {
  const [own, inherited] = questionPages(groupWith(fields(1), fields(1)), visitor).map(({ questions }) => questions[0])
  const answers = { [fieldKey(own)]: { value: 'red', question: own }, [fieldKey(inherited)]: { value: 'blue', question: inherited } }
  expect(answersInput(answers)).toMatchObject([
    { parentUrl: 'g1', values: [{ id: 'q0', values: ['red'] }] },
    { parentUrl: 'g0', values: [{ id: 'q0', values: ['blue'] }] },
  ])
})
