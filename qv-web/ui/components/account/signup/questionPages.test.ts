import { expect, it } from 'vitest'
import { answersInput, hasMissingAnswers, questionPages, type SignupQuestion } from './questionPages'

const fields = (count: number, more: object = {}) =>
  Array.from({ length: count }, (_, index) => ({ id: `q${index}`, type: 'shortanswer', ...more }))

const groupWith = (own: object[], above: object[] = []) =>
  ({
    _id: 'g1',
    relevantSignupFields: [
      { parentGroup: { _id: 'g1' }, manager: 'group', signupFields: own },
      { parentGroup: { _id: 'g0' }, manager: 'group', signupFields: above },
    ],
  }) as never

const libraryWith = (customSignupFields: object[]) => ({ url: 'harbour', library_settings: { customSignupFields } }) as never

const visitor = { isLoggedIn: false, hasRoles: false }
const member = { isLoggedIn: true, hasRoles: false }

it.each([
  ['six questions of the group', groupWith(fields(6)), visitor, [4, 2]],
  ['nine questions of the group', groupWith(fields(9)), visitor, [6, 3]],
  ['questions of the group and of its parent', groupWith(fields(4), fields(3)), visitor, [4, 3]],
  ["questions that aren't asked at sign-up", groupWith(fields(3, { showOnSignup: false })), visitor, []],
  ["questions that aren't asked at sign-up, for a member", groupWith(fields(3, { showOnSignup: false })), member, [3]],
  ['questions of unsupported types', groupWith([{ type: 'uploadFile' }, { type: 'choose_role' }]), visitor, []],
  ['no group', undefined, visitor, []],
  ['questions of a library', undefined, { ...visitor, library: libraryWith(fields(3)) }, [3]],
])('splits the questions into pages: %s', (_, group, context, sizes) => {
  expect(questionPages(group, context).map(({ questions }) => questions.length)).toEqual(sizes)
})

const question = (id: string, parentUrl: string, more: object = {}) =>
  ({ id, type: 'shortanswer', required: true, asker: { parentUrl, manager: 'group' }, ...more }) as SignupQuestion

it.each([
  ['no answer', {}, true],
  ['an empty answer', { a: { value: [''], question: question('a', 'g1') } }, true],
  ['an answer', { a: { value: 'yes', question: question('a', 'g1') } }, false],
])('hasMissingAnswers for a required question with %s is %s', (_, answers, isMissing) => {
  expect(hasMissingAnswers({ questions: [question('a', 'g1')], isGroupQuestionStep: true }, answers)).toBe(isMissing)
})

it('groups the answers by the group or library that asks', () => {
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
