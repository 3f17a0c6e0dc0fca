import type { SignupState } from './signupState'

const KEY = 'signup'

/** Secrets, verification codes and consents are never written to storage, and have to be entered again. */
const NEVER_STORED = ['password', 'passwordVerification', 'phoneCode', 'phoneProof', 'ofAge', 'termsOfService', 'privacyPolicy'] as const

/** Keeps the answers in this tab's storage, for people who leave the sign-up and come back to the same URL. */
export function saveSignupAnswers(path: string, state: SignupState) {
  const kept: Partial<SignupState> = { ...state }
  for (const name of NEVER_STORED) delete kept[name]
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ address: path, kept }))
  } catch {
    // Storage is full or blocked: the answers have to be entered again.
  }
}

export function loadSignupAnswers(path: string): Partial<SignupState> {
  try {
    const stored = JSON.parse(sessionStorage.getItem(KEY) ?? '{}')
    return stored.address === path ? stored.kept : {}
  } catch {
    return {}
  }
}

export const clearSignupAnswers = () => sessionStorage.removeItem(KEY)
