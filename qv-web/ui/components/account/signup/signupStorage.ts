import { getSessionUserId } from 'qv-core/client/sessionToken'
import { userSessionStorage } from 'qv-core/utilities/userSessionStorage'
import type { SignupState } from './signupState'

const storage = () => userSessionStorage(getSessionUserId() ?? '', 'signup')

/** Secrets, verification codes and consents are never written to storage, and have to be entered again. */
const NEVER_STORED = ['password', 'passwordVerification', 'phoneCode', 'phoneProof', 'ofAge', 'termsOfService', 'privacyPolicy'] as const

/** Keeps the answers in this tab's storage, for people who leave the sign-up and come back to the same URL. */
export function saveSignupAnswers(path: string, state: SignupState) {
  const kept: Partial<SignupState> = { ...state }
  for (const name of NEVER_STORED) delete kept[name]
  storage().write(JSON.stringify({ path, kept }))
}

export function loadSignupAnswers(path: string): Partial<SignupState> {
  const stored = JSON.parse(storage().read() || '{}')
  return stored.path === path ? stored.kept : {}
}

export const clearSignupAnswers = () => storage().write('')
