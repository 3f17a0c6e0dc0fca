import { EMAIL_REGEX, PASSWORD_REGEX } from 'qv-core/rules/patterns'
import { passwordRule } from '../account/passwordProblem'

// What is wrong with what somebody has typed, in a sentence for him; nothing when it is sound.

const LONGEST_NAME = 50
export const OLDEST = 122

export const nameProblem = (name: string, missing = 'Name is required!') => {
  if (!name.trim()) return missing
  if (name.length > LONGEST_NAME) return `Use at most ${LONGEST_NAME} letters.`
}

export function ageProblem(text: string) {
  const age = Number(text)
  if (age > OLDEST) return 'You are too old to use this app!'
  if (!Number.isInteger(age) || age < 1) return 'Please enter a valid age!'
}

export const emailProblem = (email: string) => (EMAIL_REGEX.test(email.trim().toLowerCase()) ? undefined : 'Missing or Invalid Email')

export const loginPasswordProblem = (password: string) => (PASSWORD_REGEX.test(password) ? undefined : 'Missing or Invalid Password')

export const termsProblem = (isAccepted: boolean) => (isAccepted ? undefined : 'Terms & Conditions must be accepted')

export const newPasswordProblems = (password: string, passwordConfirm: string) => ({
  password: PASSWORD_REGEX.test(password) ? undefined : passwordRule(),
  passwordConfirm: !passwordConfirm
    ? 'Password confirmation is required!'
    : password === passwordConfirm
      ? undefined
      : "Passwords don't match",
})

/** As a code is kept: in capitals, without blanks around it. */
export const asCode = (text: string) => text.trim().toUpperCase()

export const isSound = (problems: Record<string, string | undefined>) => Object.values(problems).every((problem) => !problem)

/** The age one year on or back, as far as there is one. */
export function stepAge(text: string, step: 1 | -1): string {
  const age = Number(text)
  if (step === -1) return age > 1 ? String(age - 1) : text
  if (text === '' || age === 0) return '1'
  return age >= 1 && age <= OLDEST ? String(age + 1) : text
}
