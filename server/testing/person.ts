import { createAccount } from '../account/accounts'
import { type UserRecord, users } from '../store/records'
import { IDENTITY_PROOF } from './api'

/** Creates an account with a confirmed email address. */
export const person = (full_name: string, fields: Partial<UserRecord> = {}) =>
  createAccount({
    type: 'normal',
    username: full_name.toLowerCase().replaceAll(' ', '-'),
    isVerified: true,
    profile: { full_name },
    ...fields,
  })

/** Allows the user's next change of how they log in, as after entering their password. */
export function skipIdentityCheck(user: string) {
  users.update(user, { identityCheck: { proof: IDENTITY_PROOF, at: Date.now() } })
}
