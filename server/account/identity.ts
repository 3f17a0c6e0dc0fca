import { type Context, type Resolvers, withoutTransaction } from '../api/context'
import { ensure } from '../errors'
import { canSendSms } from '../mail/sendMail'
import { newId } from '../store/collection'
import { transaction } from '../store/database'
import { users } from '../store/records'
import { isCorrectPassword } from './password'
import { confirmPhone, deletePhoneCodes, sendCode } from './phoneCodes'

/** How long an identity check is valid, in ms. */
const VALIDITY = 5 * 60_000

/**
 * Throws unless the user has just entered their password, or a code sent to their phone. Call this before changing how a user logs in,
 * because a minute at an unlocked device must not give lasting access. The client then asks the user, and sends the mutation again.
 * The client shows the sentence `change`, because somebody else may have started the change.
 */
export function ensureIdentity({ user, identityProof }: Context, change: string) {
  const { _id, password, phone, identityCheck } = user
  const isChecked = identityCheck && identityCheck.proof === identityProof && identityCheck.at > Date.now() - VALIDITY
  // Guests have nothing with which they could identify themselves.
  const canCheck = password || (phone && canSendSms())
  ensure(isChecked || !canCheck, `${change} Please confirm that it is you.`, 'IDENTITY_NEEDED')
  // Each change needs a check of its own: others may come to the device a minute later.
  users.update(_id, { identityCheck: null })
}

export const identityResolvers: Resolvers = {
  Mutation: {
    confirmIdentity: withoutTransaction(async (_, { password, code }, { user, session }) => {
      const phone = user.phone ?? ''
      // Each session has its own limit, so that failed attempts by others don't lock out the user.
      const browser = session?.id
      if (password) ensure(await isCorrectPassword(password, user, '', browser), 'Your password is wrong.')
      else {
        ensure(phone, 'Please enter your password.')
        if (!code) {
          sendCode(phone, { isForMember: true, browser })
          return null
        }
        confirmPhone(phone, code, browser)
      }
      const proof = newId()
      transaction(() => {
        deletePhoneCodes(phone)
        users.update(user._id, { identityCheck: { proof, at: Date.now() } })
      })
      return proof
    }),
  },
}
