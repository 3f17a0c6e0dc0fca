import { type UserRecord, users } from '../store/records'
import { sendAddressRemovedEmail, sendPhoneRemovedEmail } from './emails'
import { type ReadToken, WEEK } from './mailTokens'

const findOtherAccount = (contact: { email: string } | { phone: string }, user: UserRecord) =>
  users.list(contact).find(({ _id }) => _id !== user._id)

const recipientOf = ({ email, phone }: ReadToken) => (email ? { email } : { phone: phone ?? '' })

/** Whether another account has confirmed the address or number since the link was sent to it. */
export function hasNewOwner(link: ReadToken): boolean {
  const other = findOtherAccount(recipientOf(link), link.user)
  return !link.isTransfer && other !== undefined && (link.phone !== undefined || other.isVerified === true)
}

/** Undoes a change that the user was warned about: restores the previous email address and phone number. */
export function restoreLogin(link: ReadToken): UserRecord {
  const { user, email, phone, before = { email, phone, isVerified: Boolean(email) } } = link
  const other = findOtherAccount(recipientOf(link), user)
  if (other) users.update(other._id, email ? { email: null } : { phone: null })
  const restored = users.update(user._id, {
    ...before,
    newEmail: null,
    ...(before.email && findOtherAccount({ email: before.email }, user) && { email: null, isVerified: false }),
    ...(before.phone && findOtherAccount({ phone: before.phone }, user) && { phone: null }),
  })
  if (user.email && user.email !== restored.email) sendAddressRemovedEmail(user.email)
  return restored
}

/**
 * To be called after a password reset. Removes a phone number added within the last week, since it may be somebody else's. An older number
 * stays, because the owner had a week to undo the change.
 */
export function removeRecentPhone({ _id, email, phone, phoneAdded }: UserRecord) {
  if (!phone || !phoneAdded || phoneAdded < Date.now() - WEEK) return
  users.update(_id, { phone: null })
  if (email) sendPhoneRemovedEmail(email, phone)
}
