import { EMAIL_REGEX, PASSWORD_REGEX } from 'qv-core/rules/patterns'
import { passwordRule } from '../account/passwordProblem'

// Validation errors for the user to read. Undefined if the input is valid.

const MAX_NAME_LENGTH = 50
export const MAX_AGE = 122

export const nameProblem = (name: string, missing = 'Name is required!') => {
  if (!name.trim()) return missing
  if (name.length > MAX_NAME_LENGTH) return `Use at most ${MAX_NAME_LENGTH} characters.`
}

export function ageProblem(text: string) {
  const age = Number(text)
  if (age > MAX_AGE) return 'You are too old to use this app!'
  if (!Number.isInteger(age) || age < 1) return 'Please enter a valid age!'
}

export const emailProblem = (email: string) => (EMAIL_REGEX.test(email.trim().toLowerCase()) ? undefined : 'Missing or Invalid Email')

export const loginPasswordProblem = (password: string) => (PASSWORD_REGEX.test(password.trim()) ? undefined : 'Missing or Invalid Password')

export const termsProblem = (isAccepted: boolean) => (isAccepted ? undefined : 'Terms & Conditions must be accepted')

export const newPasswordProblems = (password: string, passwordConfirm: string) => ({
  password: PASSWORD_REGEX.test(password) ? undefined : passwordRule(),
  passwordConfirm: !passwordConfirm
    ? 'Password confirmation is required!'
    : password === passwordConfirm
      ? undefined
      : "Passwords don't match",
})

/** Codes are stored in upper case. They have no spaces, but may be written with some. */
export const normalizeCode = (text: string) => text.replace(/\s/g, '').toUpperCase()

export const hasNoProblems = (problems: Record<string, string | undefined>) => Object.values(problems).every((problem) => !problem)

/** The age one year up or down. It can go one year above the maximum, where `ageProblem` explains the limit. */
export function stepAge(text: string, step: 1 | -1): string {
  const age = Number(text)
  if (step === -1) return age > 1 ? String(age - 1) : text
  if (text === '' || age === 0) return '1'
  return age >= 1 && age <= MAX_AGE ? String(age + 1) : text
}
