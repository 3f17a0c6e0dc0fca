import { createAccount } from '../account/accounts'
import type { UserRecord } from '../store/records'

/** Creates an account with a confirmed email address. */
export const person = (full_name: string, fields: Partial<UserRecord> = {}) =>
  createAccount({
    type: 'normal',
    username: full_name.toLowerCase().replaceAll(' ', '-'),
    isVerified: true,
    profile: { full_name },
    ...fields,
  })
