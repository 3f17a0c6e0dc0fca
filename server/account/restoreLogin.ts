import { type UserRecord, users } from '../store/records'
import { sendAddressRemovedEmail, sendPhoneRemovedEmail } from './emails'
import { type ReadToken, WEEK } from './mailTokens'

/** Whether another account has this address or number. */
const isTaken = (contact: { email: string } | { phone: string }, user: UserRecord) =>
  users.list(contact).some(({ _id }) => _id !== user._id)

/**
 * Restores the email address and phone number from before a change that the user was warned about. Opening the link proves that the address or
 * number belongs to the user, so it is removed from an account that they may have created in the meantime.
 */
export function restoreLogin({ user, email, phone, before = { email, phone, isVerified: Boolean(email) } }: ReadToken): UserRecord {
  for (const other of email ? users.list({ email }) : users.list({ phone }))
    if (other._id !== user._id) users.update(other._id, email ? { email: null } : { phone: null })
  const restored = users.update(user._id, {
    ...before,
    newEmail: null,
    ...(before.email && isTaken({ email: before.email }, user) && { email: null, isVerified: false }),
    ...(before.phone && isTaken({ phone: before.phone }, user) && { phone: null }),
  })
  if (user.email && user.email !== restored.email) sendAddressRemovedEmail(user.email)
  return restored
}

/** A number that was added within the last week may be somebody else's. Older ones stay: their owner had a week to undo the change. */
export function removeRecentPhone({ _id, email, phone, phoneAdded }: UserRecord) {
  if (!phone || !phoneAdded || phoneAdded < Date.now() - WEEK) return
  users.update(_id, { phone: null })
  if (email) sendPhoneRemovedEmail(email, phone)
}
