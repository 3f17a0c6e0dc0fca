import type { SignupState } from './signupState'

const KEY = 'signup'

/** What has to be said anew: secrets, what proved a phone number, and what somebody agrees to. */
const NEVER_STORED = ['password', 'passwordVerification', 'phoneCode', 'ofAge', 'termsOfService', 'privacyPolicy'] as const

/** Keeps the answers in this tab, for whoever leaves the sign-up and comes back to the same one. */
export function saveSignupAnswers(path: string, state: SignupState) {
  const kept: Partial<SignupState> = { ...state }
  for (const name of NEVER_STORED) delete kept[name]
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ address: path, kept }))
  } catch {
    // Without room they are asked again.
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
