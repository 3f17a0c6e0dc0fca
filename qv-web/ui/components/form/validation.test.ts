import type { ApolloClient } from '@apollo/client'
import { describe, expect, it, vi } from 'vitest'
import { getErrorMessage } from './errorMessages'
import type { ValidationSpec } from './formSchema'
import { addValidationMethod, getQuestionPanelInvalidQuestions, validateAnswer } from './validation'

const time = { date: 1, startTime: 1, endTime: 1 }
const item = { label: 'Knock', title: null, description: 'On doors', refactoryPeriod: 'limited', timeUnit: 2, hidden: false }

it.each([
  [undefined, 'isNotEmptyString', [], false],
  ['  ', 'isNotEmptyString', [], false],
  [0, 'isNotEmptyString', [], false],
  ['0', 'isNotEmptyString', [], true],
  ['abc', 'isLength', [4], false],
  ['eleven char', 'isLength', [4, 10], true],
  ['abc', 'isMinMaxLength', [4, 15], false],
  [['a', 'b'], 'isMinMaxLength', [1, 2], true],
  [1, 'isAccepted', ['1'], true],
  [['a'], 'isAllIn', [['a', 'b']], true],
  [['a', 'c'], 'isAllIn', [['a', 'b']], false],
  [undefined, 'isAllIn', [['a', 'b']], false],
  [[], 'locationValidation', [], false],
  [[{ ...time, link: ' ' }], 'locationValidation', [], false],
  [[{ ...time, date: null, link: 'x' }], 'locationValidation', [], false],
  [
    [{ ...time, link: null, location: { formatted_address: 'Here', location: { latitude: 0, longitude: 0 } } }],
    'locationValidation',
    [],
    true,
  ],
  [[{ ...time, link: null, location: { formatted_address: 'Here' } }], 'locationValidation', [], false],
  [[], 'actionItemsInputValidation', [], true],
  [[item], 'actionItemsInputValidation', [], true],
  [[item, { ...item, description: ' ' }], 'actionItemsInputValidation', [], false],
  [[item, { ...item, timeUnit: 0 }], 'actionItemsInputValidation', [], false],
  // From the "validator" library.
  ['ada.example.org', 'isEmail', [], false],
  ['ada@example.org', 'isEmail', [], true],
  ['13', 'isInt', [{ min: 1, max: 12 }], false],
  [7, 'isInt', [{ min: 1, max: 12 }], true],
  // A question id in braces is replaced by its answer.
  ['Ada Lovelace', 'equals', ['{first} Lovelace'], true],
  [' Lovelace', 'equals', ['{nobody} Lovelace{open'], true],
] as [unknown, string, unknown[], boolean][])('the answer %j passes %s %j: %s', async (answer, type, params, expected) => {
  expect(await validateAnswer(answer, { type, params }, { first: 'Ada' })).toBe(expected)
})

it.each(['isSomethingElse', 'constructor', 'escape'])('validateAnswer throws an error for the unknown validation "%s"', async (type) => {
  await expect(validateAnswer('x', { type }, {})).rejects.toThrow(`Vornacle: Attempted to validate for undefined method "${type}"`)
})

describe('the validation of a group code', () => {
  const validateCode = async (code: string | undefined, respond: () => Promise<unknown>) => {
    const query = vi.fn(respond)
    const validation = { type: 'groupCodeValidation', params: ['groupCode', { query } as unknown as ApolloClient] }
    return [await validateAnswer(code, validation, { alreadyValidShortCode: 'OWN' }), query.mock.calls.length]
  }
  const respondWith = (isFree: boolean) => async () => ({ data: { validateGroupShortcode: isFree } })
  it.each([
    ["accepts the group's own code without asking the server", 'OWN', respondWith(false), [true, 0]],
    ['rejects a blank code without asking the server', ' ', respondWith(true), [false, 0]],
    ['accepts a code that no group uses', 'FREE', respondWith(true), [true, 1]],
    ['rejects a taken code', 'TAKEN', respondWith(false), [false, 1]],
    ["rejects a code that can't be checked", 'LOST', () => Promise.reject(new Error('offline')), [false, 1]],
  ])('%s', async (_title, code, respond, expected) => {
    expect(await validateCode(code, respond)).toEqual(expected)
  })
})

it('all active questions of a form are validated, including unanswered ones', async () => {
  const length = { type: 'isLength', params: [2] }
  const questions = ['short', 'long', 'open'].map((questionId) => ({ questionId, validations: [length] }))
  expect(await getQuestionPanelInvalidQuestions([{ questionSetId: 'set', questions }], { short: 'a', long: 'ab' })).toEqual({
    short: [length],
    open: [length],
  })
})

it.each([
  [{ type: 'isLength', params: [4] }, 'Please enter a value with at least 4 characters'],
  [{ type: 'isLength', params: [1] }, 'Please enter a value with at least 1 character'],
  [{ type: 'isLength', params: [4, 10] }, 'Please enter a value between 4 and 10 characters long'],
  [{ type: 'isMinMaxLength', params: [4, 15], customErrorMessage: 'Too short' }, 'Too short'],
  [{ type: 'isEmail', message: 'Not yours' }, 'Not yours'],
  [{ type: 'locationValidation' }, 'Please correct the field below'],
] as [ValidationSpec, string][])('the error message for %j is "%s"', (validation, message) => {
  expect(getErrorMessage(validation)).toBe(message)
})

it("addValidationMethod rejects a check that isn't a function", () => {
  expect(() => addValidationMethod('mine', 'yes' as never)).toThrow(
    'Vornacle: Second parameter of addValidationMethod must be of type function',
  )
})
