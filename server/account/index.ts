import { brakes } from '../brake'
import { inSteps, type Resolvers } from '../context'
import { demandNoHero } from '../group/joining'
import { takeMailedInvitations } from '../group/mailedInvitations'
import { callerNow } from '../http/caller'
import { unclaimed } from '../people/person'
import { isShut, type UserRecord, users } from '../records'
import { demand, Refusal } from '../refusal'
import { actsFor, isSuperAdmin } from '../rights'
import { transaction } from '../store/database'
import { demandFreeEmail, demandFreePhone, emailAddress, isFreeUsername } from './accounts'
import { makeAccountsFrom } from './bulkAccounts'
import { childResolvers } from './children'
import { closeAccount, reopenAccount } from './closing'
import { sendClaimLetter, sendPhoneLetter, sendResetLetter, sendVerifyLetter } from './letters'
import { forgetMailTokens, holderOf, proofOf } from './mailTokens'
import { demandPassword, hashPassword, knowsPassword } from './password'
import { confirmPhone, forgetPhone, phoneNumber, sendCode } from './phoneCodes'
import { signUp } from './signUp'

const EXPIRED = 'This link is no longer valid. Please ask for a new one.'

const demandSame = (one: string, other: string) => demand(one === other, "The two passwords don't match.")

/** Every login ends with the old password, the one in which it is changed as well: somebody else may have a copy of it. */
const setPassword = (user: UserRecord, password: string) => users.update(user._id, { password, sessionsFrom: Date.now() + 1 })

function confirmEmail(user: UserRecord) {
  if (user.isVerified) return
  takeMailedInvitations(users.update(user._id, { isVerified: true }))
}

/** Where somebody's account goes to an address that he has just proven, or stays at the one that he had. */
function moveTo(user: UserRecord, email: string): UserRecord {
  // Somebody may have typed it meanwhile who doesn't read what comes there.
  const other = users.first({ email })
  if (other && other._id !== user._id && !other.isVerified) users.update(other._id, { email: null })
  demandFreeEmail(email, user._id)
  return users.update(user._id, { email, newEmail: null, isVerified: false })
}

const ownAccountResolvers: Resolvers = {
  Query: {
    validateUsername: (_, { username }) => isFreeUsername(username),
    validateUserEmail(_, { email }) {
      brakes.addresses.take(callerNow())
      return !users.first({ email: emailAddress(email) ?? '' })
    },
    getClaimAccountUserInfo(_, { claimToken, email }) {
      const account = holderOf('claim', claimToken)
      return account?.accountStatus === 'invited' && account.email === emailAddress(email) ? unclaimed(account, true) : null
    },
  },

  Mutation: {
    createUser: inSteps(async (_, { input, claimInput, claimTicketInput }, { viewer }) =>
      signUp(viewer, input, claimInput, claimTicketInput),
    ),
    bulkGenerateUsersFromCsv: inSteps(async (_, { csvFileUrl }, { user }) => {
      demand(isSuperAdmin(user), 'Only administrators of the platform can do this.')
      return makeAccountsFrom(csvFileUrl)
    }),

    deactivateAccount(_, { userId }, { user }) {
      const person = users.get(userId ?? user._id)
      demand(person && actsFor(user, person), 'You may not close this account.')
      const isClosed = person._id === user._id ? person.accountStatus === 'inactive' : isShut(person)
      if (isClosed) return false
      closeAccount(person, user._id)
      return true
    },
    reactivateAccount(_, { userId }, { user }) {
      const person = users.get(userId ?? user._id)
      demand(person && actsFor(user, person), 'You may not open this account.')
      // What an administrator has closed stays closed for a hero's guardian as well.
      const isOwnDecision = person.closedBy === user._id || person.closedBy === person._id
      if (person.accountStatus !== 'inactive' || !(isOwnDecision || isSuperAdmin(user))) return false
      reopenAccount(person)
      return true
    },

    /** Answers alike whether or not there is such an account. */
    sendPasswordResetForEmail(_, { email, host }) {
      const user = users.first({ email: emailAddress(email) ?? '' })
      if (user?.email && user.accountStatus === 'invited') sendClaimLetter(user, user.email, host)
      // A phone-only account has no password to reset. Anybody at its owner's open page could have added the unconfirmed address.
      else if (user?.email && (user.password || user.isVerified)) sendResetLetter(user, user.email, host)
      return true
    },
    resetPasswordWithToken: inSteps(async (_, { token, password, passwordConfirm }) => {
      demandPassword(password)
      demandSame(password, passwordConfirm)
      const hash = await hashPassword(password)
      return transaction(() => {
        const kept = proofOf('keep', token)
        const user = kept ? moveTo(kept.user, kept.email) : holderOf('reset', token)
        demand(user, EXPIRED)
        setPassword(user, hash)
        // Only here: whoever has got hold of a password could change it again and again, so that no mailed link is ever good.
        forgetMailTokens('reset', user._id)
        // Somebody else may have added the number.
        users.update(user._id, { phone: null })
        // Whoever had the account earlier can still take it back from whoever got the later letters.
        if (kept) forgetMailTokens('keep', user._id, kept.expires)
        confirmEmail(user)
        return true
      })
    }),
    updatePassword: inSteps(async (_, { oldPassword, newPassword, newPasswordConfirmation }, { user }) => {
      demandPassword(newPassword)
      demandSame(newPassword, newPasswordConfirmation)
      const hash = await hashPassword(newPassword)
      // Who came by phone has none yet.
      const isFirst = !users.get(user._id)?.password && Boolean(user.phone)
      demand(isFirst || (await knowsPassword(oldPassword, user)), 'The current password is wrong.')
      transaction(() => setPassword(user, hash))
      return true
    }),

    sendVerifyEmail(_, { email, host }, { user }) {
      demand(user.email && user.email === emailAddress(email), 'This is not the email address of your account.')
      if (!user.isVerified) sendVerifyLetter(user, user.email, host)
      return true
    },
    /**
     * Who reads the letter may not be who gave the address: it counts when he knows the account as well. A page may send the
     * same token twice.
     */
    verifyEmail(_, { token }, { user }) {
      const { user: owner, email } = proofOf('verify', token) ?? {}
      demand(owner && email && [owner.email, owner.newEmail].includes(email), EXPIRED)
      demand(owner._id === user._id, 'This link belongs to another account. Please log in to that one, and open the link again.')
      confirmEmail(user.email === email ? user : moveTo(user, email))
      return true
    },

    sendSmsVerificationCode(_, { input: { phone, forLogin } }) {
      try {
        const number = phoneNumber(phone)
        sendCode(number, { isExpected: !forLogin || users.first({ phone: number }) !== undefined })
        return { success: true }
      } catch (error) {
        if (error instanceof Refusal) return { success: false, error: error.message, code: error.extensions.code }
        throw error
      }
    },
    // Both go in steps, so that a wrong code stays counted although the call is refused.
    verifySmsCode: inSteps((_, { input }) => {
      const phone = phoneNumber(input.phone)
      confirmPhone(phone, input.code)
      // Only who has the number learns that it has an account.
      demandFreePhone(phone)
      return { options: { profile: { phone } } }
    }),
    /** It is a way in: half a minute at somebody's computer must not open his account for good. */
    addPhoneToUser: inSteps(async (_, { input, password }, { user }) => {
      demandNoHero(user)
      const phone = phoneNumber(input.phone)
      demand(!user.password || (await knowsPassword(password ?? '', user)), 'Your password is wrong.')
      confirmPhone(phone, input.code)
      demandFreePhone(phone, user._id)
      transaction(() => {
        users.update(user._id, { phone })
        forgetPhone(phone)
        if (user.email) sendPhoneLetter(user, user.email, phone)
      })
      return { userId: user._id, options: { profile: { phone } } }
    }),
  },
}

export const accountResolvers = [ownAccountResolvers, childResolvers]
