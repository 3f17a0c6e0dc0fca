import { type Resolvers, withoutTransaction } from '../api/context'
import { hasNeverPaid, hasPaidAsGuest } from '../commerce/order'
import { ensure, UserError } from '../errors'
import { acceptEmailInvites } from '../group/emailInvitations'
import { ensureNotHero } from '../group/joining'
import { unclaimedAccount } from '../people/userFields'
import { canActFor, isSuperAdmin } from '../permissions'
import { transaction } from '../store/database'
import { isSuspended, type UserRecord, users } from '../store/records'
import { ensurePhoneAvailable, isUsernameAvailable, limitContactChecks, normalizeEmail } from './accounts'
import { childResolvers } from './children'
import { deactivateAccount, reactivateAccount } from './deactivation'
import {
  isPhoneAccount,
  limitMail,
  sendClaimEmail,
  sendConfirmationEmail,
  sendLoginChangeWarning,
  sendPasswordResetEmail,
  sendPhoneLoginEmail,
  sendPhoneRemovedEmail,
} from './emails'
import { ensureIdentity, identityResolvers } from './identity'
import { importAccounts } from './importAccounts'
import { deleteMailTokens, findTokenOwner, readMailToken, WEEK } from './mailTokens'
import { ensureValidPassword, hashPassword, isCorrectPassword } from './password'
import { confirmPhone, deletePhoneCodes, ensureCorrectCode, issueProof, normalizePhone, sendCode } from './phoneCodes'
import type { Session } from './session'
import { signUp } from './signUp'

const LINK_EXPIRED = 'This link is no longer valid. Please ask for a new one.'

const ensurePasswordsMatch = (password: string, confirmation: string) => ensure(password === confirmation, "The two passwords don't match.")

/**
 * Ends all sessions, including the current one: somebody else may have a copy of its token. An unconfirmed new email address is dropped if
 * it was requested in another session, perhaps by a thief who knew the old password.
 */
function setPassword(user: UserRecord, password: string | null, session?: Session) {
  const newEmail = session && session.id === user.newEmailSession ? user.newEmail : null
  users.update(user._id, { password, newEmail, sessionsFrom: Date.now() + 1 })
}

function readVerifyToken(token: string) {
  const { user, email } = readMailToken('verify', token) ?? {}
  return user && email && [user.email, user.newEmail].includes(email) ? { user, email } : undefined
}

function confirmEmail(user: UserRecord) {
  if (user.isVerified) return
  acceptEmailInvites(users.update(user._id, { isVerified: true }))
}

/**
 * Sets an address that the user has just confirmed, or restores their previous one. This isn't rate limited: a thief in the account could
 * use up the limit, and keep the owner from restoring the account.
 */
function changeEmail(user: UserRecord, email: string): UserRecord {
  const other = users.first({ email })
  if (other && other._id !== user._id) {
    ensure(!other.isVerified, 'Email already exists.', 'EMAIL_TAKEN')
    // The other account has this address without having confirmed it.
    users.update(other._id, { email: null })
  }
  // If the address is back, those that had replaced it can't undo that. Even older ones still can: one of them may be the owner's.
  deleteMailTokens('keep', user._id, email)
  return users.update(user._id, { email, newEmail: null, isVerified: false })
}

/** A number that was added within the last week may be somebody else's. Older ones stay: their owner had a week to undo the change. */
function removeRecentPhone({ _id, email, phone, phoneAdded }: UserRecord) {
  if (!phone || !phoneAdded || phoneAdded < Date.now() - WEEK) return
  users.update(_id, { phone: null })
  if (email) sendPhoneRemovedEmail(email, phone)
}

/** Restores the number that got a warning by SMS, and makes it the only way to log in. */
function restorePhone(token: string) {
  const warning = readMailToken('keepPhone', token)
  ensure(warning, 'This link is no longer valid.')
  const { user, email: phone } = warning
  const other = users.first({ phone })
  ensure(!other || other._id === user._id, 'Another account has this phone number now. Please change it there first.')
  setPassword(users.update(user._id, { phone, phoneAdded: null, email: null, isVerified: false }), null)
  deleteMailTokens('keep', user._id)
  deleteMailTokens('keepPhone', user._id, phone)
  return true
}

const ownAccountResolvers: Resolvers = {
  Query: {
    validateUsername: (_, { username }) => isUsernameAvailable(username),
    validateUserEmail(_, { email }) {
      // Beyond the limit, the form continues without an answer: the email is checked again at the end.
      limitContactChecks('form')
      const owner = users.first({ email: normalizeEmail(email) ?? '' })
      return !owner || hasNeverPaid(owner) || isPhoneAccount(owner)
    },
    emailToVerify: (_, { token }) => readVerifyToken(token)?.email,
    getClaimAccountUserInfo(_, { claimToken, email }) {
      const account = findTokenOwner('claim', claimToken)
      return account?.accountStatus === 'invited' && account.email === normalizeEmail(email) ? unclaimedAccount(account, true) : null
    },
  },

  Mutation: {
    createUser: withoutTransaction(async (_, { input, claimInput, claimTicketInput }, { viewer }) =>
      signUp(viewer, input, claimInput, claimTicketInput),
    ),
    bulkGenerateUsersFromCsv: withoutTransaction(async (_, { csvFileUrl }, { user }) => {
      ensure(isSuperAdmin(user), 'Only administrators of the platform can do this.')
      return importAccounts(csvFileUrl)
    }),

    deactivateAccount(_, { userId }, context) {
      const { user } = context
      // A hero is deleted for good, and anybody may have the child's tablet in their hands.
      ensureNotHero(user)
      const person = users.get(userId ?? user._id)
      ensure(person && canActFor(user, person), "You can't deactivate this account.")
      const isAlreadyDeactivated = person._id === user._id ? person.accountStatus === 'inactive' : isSuspended(person)
      if (isAlreadyDeactivated) return false
      // Children get tablets on which their teacher is still logged in, and nobody can find a deleted hero again.
      if (person.guardian === user._id) ensureIdentity(context, 'This deletes the hero for good.')
      deactivateAccount(person, user._id)
      return true
    },
    reactivateAccount(_, { userId }, { user }) {
      const person = users.get(userId ?? user._id)
      ensure(person && canActFor(user, person), "You can't reactivate this account.")
      // A guardian can't reactivate a hero whom a super admin deactivated.
      const isOwnDecision = person.closedBy === user._id || person.closedBy === person._id
      if (person.accountStatus !== 'inactive' || !(isOwnDecision || isSuperAdmin(user))) return false
      reactivateAccount(person)
      return true
    },

    /** The result doesn't reveal whether the account exists. */
    sendPasswordResetForEmail(_, { email, host }) {
      const address = normalizeEmail(email) ?? ''
      const user = users.first({ email: address })
      if (user?.email && user.accountStatus === 'invited') sendClaimEmail(user, user.email, host)
      else if (user?.email && isPhoneAccount(user)) sendPhoneLoginEmail(user.email)
      else if (user?.email && (user.password || user.isVerified)) sendPasswordResetEmail(user, user.email, host)
      // Counted like an email, so that the rate limit is reached at the same time.
      else limitMail('recipient', address)
      return true
    },
    resetPasswordWithToken: withoutTransaction(async (_, { token, password, passwordConfirm }) => {
      // The link in a warning by SMS asks for no password.
      if (!password) return transaction(() => restorePhone(token))
      ensureValidPassword(password)
      ensurePasswordsMatch(password, passwordConfirm)
      const hash = await hashPassword(password)
      return transaction(() => {
        const previous = readMailToken('keep', token)
        const user = previous ? changeEmail(previous.user, previous.email) : findTokenOwner('reset', token)
        ensure(user, LINK_EXPIRED)
        setPassword(user, hash)
        // Changing the password in the settings doesn't delete reset links. Otherwise a thief could keep invalidating the links that the
        // owner requests.
        deleteMailTokens('reset', user._id)
        removeRecentPhone(user)
        confirmEmail(user)
        return true
      })
    }),
    updatePassword: withoutTransaction(async (_, { oldPassword, newPassword, newPasswordConfirmation }, { user, session }) => {
      ensureValidPassword(newPassword)
      ensurePasswordsMatch(newPassword, newPasswordConfirmation)
      const hash = await hashPassword(newPassword)
      // Accounts created by SMS have no password at first.
      const isFirst = !users.get(user._id)?.password && Boolean(user.phone)
      if (!isFirst) ensure(await isCorrectPassword(oldPassword, user, '', session?.id), 'The current password is wrong.')
      transaction(() => {
        if (isFirst) sendLoginChangeWarning(user, 'A password was added to your account')
        setPassword(user, hash, session)
      })
      return true
    }),

    sendVerifyEmail(_, { email, host }, { user }) {
      ensure(user.email && user.email === normalizeEmail(email), 'This is not the email address of your account.')
      if (!user.isVerified) sendConfirmationEmail(user, user.email, host)
      return true
    },
    /**
     * The reader of the email may not be the person who entered the address, so the token only works when logged in to the account. The
     * token isn't deleted, because pages may send it twice.
     */
    verifyEmail(_, { token }, { user }) {
      const found = readVerifyToken(token)
      ensure(found, LINK_EXPIRED)
      ensure(found.user._id === user._id, 'This link belongs to another account. Please log in to that one, and open the link again.')
      ensure(
        !hasPaidAsGuest(users.first({ email: found.email })),
        'This address already has an account, made for a purchase. You can open it with the link in the email about that purchase.',
      )
      if (user.isVerified && user.email === found.email) return true
      // The link in the first warning may have expired by now.
      sendLoginChangeWarning(user, 'A new email address was confirmed for your account')
      confirmEmail(changeEmail(user, found.email))
      return true
    },

    sendSmsVerificationCode(_, { input: { phone, forLogin } }) {
      try {
        const number = normalizePhone(phone)
        sendCode(number, { isExpected: !forLogin || users.first({ phone: number }) !== undefined, isForMember: forLogin ?? false })
        return { success: true }
      } catch (error) {
        if (error instanceof UserError) return { success: false, error: error.message, code: error.extensions.code }
        throw error
      }
    },
    // Both SMS mutations run without a transaction, so that a wrong code is counted although the mutation fails.
    verifySmsCode: withoutTransaction((_, { input }) => {
      const phone = normalizePhone(input.phone)
      const confirmedCode = confirmPhone(phone, input.code)
      // Only the owner of the number may learn that it has an account.
      ensurePhoneAvailable(phone)
      // A function, because it must only run if the client asks for the field.
      return { proof: () => issueProof(confirmedCode), options: { profile: { phone } } }
    }),
    addPhoneToUser: withoutTransaction((_, { input }, context) => {
      const { user } = context
      ensureNotHero(user)
      const phone = normalizePhone(input.phone)
      // Checked first, so that users who mistype the code don't have to enter their password twice.
      ensureCorrectCode(phone, input.code)
      ensureIdentity(context, `From now on, you will log in with the phone number ${phone}.`)
      confirmPhone(phone, input.code)
      ensurePhoneAvailable(phone, user._id)
      transaction(() => {
        deletePhoneCodes(phone)
        if (phone === user.phone) return
        sendLoginChangeWarning(user, `Your account now has the phone number ending in ${phone.slice(-3)}`)
        // If the number is back, those that had replaced it can't undo that.
        deleteMailTokens('keepPhone', user._id, phone)
        users.update(user._id, { phone, phoneAdded: Date.now() })
      })
      return { userId: user._id, options: { profile: { phone } } }
    }),
  },
}

export const accountResolvers = [ownAccountResolvers, identityResolvers, childResolvers]
