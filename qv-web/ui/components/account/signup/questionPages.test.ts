import { expect, it } from 'vitest'
import { answersInput, hasMissingAnswers, questionPages, type SignupQuestion } from './questionPages'

const fields = (count: number, more: object = {}) =>
  Array.from({ length: count }, (_, index) => ({ id: `q${index}`, type: 'shortanswer', ...more }))

const groupThatAsks = (own: object[], above: object[] = []) =>
  ({
    _id: 'g1',
    relevantSignupFields: [
      { parentGroup: { _id: 'g1' }, manager: 'group', signupFields: own },
      { parentGroup: { _id: 'g0' }, manager: 'group', signupFields: above },
    ],
  }) as never

const libraryThatAsks = (customSignupFields: object[]) => ({ url: 'harbour', library_settings: { customSignupFields } }) as never

const visitor = { isLoggedIn: false, hasRoles: false }
const member = { isLoggedIn: true, hasRoles: false }

it.each([
  ['six questions of the group', groupThatAsks(fields(6)), visitor, [4, 2]],
  ['nine questions of the group', groupThatAsks(fields(9)), visitor, [6, 3]],
  ['questions of the group and of its parent', groupThatAsks(fields(4), fields(3)), visitor, [4, 3]],
  ["questions that aren't asked at sign-up", groupThatAsks(fields(3, { showOnSignup: false })), visitor, []],
  ["questions that aren't asked at sign-up, for a member", groupThatAsks(fields(3, { showOnSignup: false })), member, [3]],
  ['questions of unsupported types', groupThatAsks([{ type: 'uploadFile' }, { type: 'choose_role' }]), visitor, []],
  ['no group', undefined, visitor, []],
  ['questions of a library', undefined, { ...visitor, library: libraryThatAsks(fields(3)) }, [3]],
])('splits the questions into pages: %s', (_, group, who, sizes) => {
  expect(questionPages(group, who).map(({ questions }) => questions.length)).toEqual(sizes)
})

const question = (id: string, parentUrl: string, more: object = {}) =>
  ({ id, type: 'shortanswer', required: true, asker: { parentUrl, manager: 'group' }, ...more }) as SignupQuestion

it.each([
  ['no answer', {}, true],
  ['an empty answer', { a: { value: [''], question: question('a', 'g1') } }, true],
  ['an answer', { a: { value: 'yes', question: question('a', 'g1') } }, false],
])('hasMissingAnswers for a required question with %s', (_, answers, isOpen) => {
  expect(hasMissingAnswers({ questions: [question('a', 'g1')], isGroupQuestionStep: true }, answers)).toBe(isOpen)
})

it('sends one set of answers for each asker', () => {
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
