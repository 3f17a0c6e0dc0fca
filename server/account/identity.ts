import { type Context, type Resolvers, withoutTransaction } from '../api/context'
import { ensure } from '../errors'
import { newId } from '../store/collection'
import { users } from '../store/records'
import { isPhoneAccount } from './emails'
import { isCorrectPassword } from './password'

/** How long an identity check is valid, in ms. */
const VALIDITY = 5 * 60_000

/**
 * Throws if the user has to enter their password first. Call this before changing how a user logs in, because a minute at an unlocked device
 * must not give lasting access. The client then asks the user, and sends the mutation again. The client shows the sentence `change`, because
 * somebody else may have started the change. Users who aren't asked can undo it: see `sendLoginChangeWarning`.
 */
export function ensureIdentity({ user, identityProof }: Context, change: string) {
  const { _id, password, identityCheck } = user
  const isChecked = identityCheck && identityCheck.proof === identityProof && identityCheck.at > Date.now() - VALIDITY
  // Without a confirmed email address, a forgotten password couldn't be reset.
  ensure(isChecked || !password || isPhoneAccount(user), `${change} Please confirm that it is you.`, 'IDENTITY_NEEDED')
  // Each change needs a check of its own: others may come to the device a minute later.
  users.update(_id, { identityCheck: null })
}

export const identityResolvers: Resolvers = {
  Mutation: {
    confirmIdentity: withoutTransaction(async (_, { password }, { user, session }) => {
      // Each session has its own limit, so that failed attempts by others don't lock out the user.
      ensure(await isCorrectPassword(password, user, '', session?.id), 'Your password is wrong.')
      const proof = newId()
      users.update(user._id, { identityCheck: { proof, at: Date.now() } })
      return proof
    }),
  },
}
