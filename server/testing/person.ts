import { createAccount } from '../account/accounts'
import { type UserRecord, users } from '../store/records'

/** Creates an account with a confirmed email address. */
export const person = (full_name: string, fields: Partial<UserRecord> = {}) =>
  createAccount({
    type: 'normal',
    username: full_name.toLowerCase().replaceAll(' ', '-'),
    isVerified: true,
    profile: { full_name },
    ...fields,
  })

/** Lets the user change how they log in, as after entering their password. Only for calls of `ask` without a session. */
export const skipIdentityCheck = (user: string) => users.update(user, { identityCheck: { at: Date.now() } })
