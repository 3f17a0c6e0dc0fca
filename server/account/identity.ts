import type { Resolvers } from '../api/context'
import { type Context, withoutTransaction } from '../api/context'
import { ensure } from '../errors'
import { canSendSms } from '../mail/sendMail'
import { transaction } from '../store/database'
import { users } from '../store/records'
import { isCorrectPassword } from './password'
import { confirmPhone, deletePhoneCodes, sendCode } from './phoneCodes'

/** How long an identity check is valid, in ms. */
const VALIDITY = 5 * 60_000

/**
 * Throws unless the user has just entered their password or, without one, a code sent to their phone. Call this before changing how a user logs
 * in: a minute at an unlocked device must not give lasting access. The client then asks the user, and sends the mutation again.
 */
export function ensureIdentity({ user, session }: Context) {
  const { password, phone, identityCheck } = user
  const isChecked = identityCheck !== undefined && identityCheck.session === session?.id && identityCheck.at > Date.now() - VALIDITY
  // Guests have nothing with which they could identify themselves.
  const canCheck = password || (phone && canSendSms())
  ensure(isChecked || !canCheck, 'Please confirm first that it is you.', 'IDENTITY_NEEDED')
}

export const identityResolvers: Resolvers = {
  Mutation: {
    confirmIdentity: withoutTransaction(async (_, { password, code }, { user, session }) => {
      const phone = user.phone ?? ''
      if (user.password) ensure(await isCorrectPassword(password ?? '', user), 'Your password is wrong.')
      else if (code) confirmPhone(phone, code)
      else {
        sendCode(phone)
        return false
      }
      transaction(() => {
        deletePhoneCodes(phone)
        users.update(user._id, { identityCheck: { session: session?.id, at: Date.now() } })
      })
      return true
    }),
  },
}
