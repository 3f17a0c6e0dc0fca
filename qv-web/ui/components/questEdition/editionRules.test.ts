import { expect, test } from 'vitest'
import { ageProblem, hasNoProblems, loginPasswordProblem, nameProblem, newPasswordProblems, stepAge } from './editionRules'

test.each([
  ['9', undefined],
  ['122', undefined],
  ['123', 'You are too old to use this app!'],
  ['', 'Please enter a valid age!'],
  ['0', 'Please enter a valid age!'],
  ['-3', 'Please enter a valid age!'],
  ['7.5', 'Please enter a valid age!'],
])('the age %o gets the message: %s', (text, problem) => {
  expect(ageProblem(text)).toBe(problem)
})

test.each([
  ['', 1, '1'],
  ['5', 1, '6'],
  ['122', 1, '123'],
  ['123', 1, '123'],
  ['1', -1, '1'],
  ['', -1, ''],
  ['9', -1, '8'],
] as const)('the age %o, changed by %i, becomes %o', (text, step, result) => {
  expect(stepAge(text, step)).toBe(result)
})

test('a name needs 1 to 50 characters, and a new password has to be repeated correctly', () => {
  expect([nameProblem('  '), nameProblem('a'.repeat(50))]).toEqual(['Name is required!', undefined])
  expect(nameProblem('a'.repeat(51))).toBeTruthy()
  expect(hasNoProblems(newPasswordProblems('Kingfisher-9', 'Kingfisher-9'))).toBe(true)
  expect(newPasswordProblems('Kingfisher-9', 'Kingfisher-8').passwordConfirm).toBe("Passwords don't match")
  expect([loginPasswordProblem('Kingfisher'), loginPasswordProblem('Kingfisher-9 ')]).toEqual(['Missing or Invalid Password', undefined])
})
