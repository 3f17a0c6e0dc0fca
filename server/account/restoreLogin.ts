import { type UserRecord, users } from '../store/records'
import { sendAddressRemovedEmail, sendPhoneRemovedEmail } from './emails'
import { type ReadToken, WEEK } from './mailTokens'

/** Another account with this address or number. */
const findOther = (contact: { email: string } | { phone: string }, user: UserRecord) =>
  users.list(contact).find(({ _id }) => _id !== user._id)

const recipientOf = ({ email, phone }: ReadToken) => (email ? { email } : { phone: phone ?? '' })

/** Whether another account has confirmed the address or number since the link was sent to it. */
export function hasNewOwner(link: ReadToken): boolean {
  const other = findOther(recipientOf(link), link.user)
  return !link.isTransfer && other !== undefined && (link.phone !== undefined || other.isVerified === true)
}

/** Restores the email address and phone number from before a change that the user was warned about. */
export function restoreLogin(link: ReadToken): UserRecord {
  const { user, email, phone, before = { email, phone, isVerified: Boolean(email) } } = link
  const other = findOther(recipientOf(link), user)
  if (other) users.update(other._id, email ? { email: null } : { phone: null })
  const restored = users.update(user._id, {
    ...before,
    newEmail: null,
    ...(before.email && findOther({ email: before.email }, user) && { email: null, isVerified: false }),
    ...(before.phone && findOther({ phone: before.phone }, user) && { phone: null }),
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
