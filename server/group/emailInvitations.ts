import { createHmac } from 'node:crypto'
import { withQuery } from 'qv-core/config/urls'
import { findEmails } from 'qv-core/rules/findEmails'
import { normalizeEmail } from '../account/accounts'
import { loginLink } from '../account/emails'
import { isSame, secret } from '../account/session'
import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { rateLimits } from '../limits/rateLimits'
import { linkTo, mailText, sendMail } from '../mail/sendMail'
import {
  canContact,
  hasConfirmedContact,
  isGroupAdmin,
  isGroupMember,
  isHero,
  isRemovedFrom,
  lastRemoval,
  removedAddresses,
} from '../permissions'
import { forEachInBatches } from '../scheduling/backgroundJobs'
import { type GroupRecord, groups, memberships, pairId, type UserRecord, users } from '../store/records'
import { emailInvites } from './emailInviteRecords'
import { approve, invite } from './joining'
import { ensureCanReadmit } from './readmission'
import { isMemberOrAdmin } from './standing'

const MAX_INVITATIONS = 2000
const DAY = 24 * 60 * 60 * 1000

/** Proves that a user has read the invitation. It begins with the invitation's `_id`. */
const createToken = (invitation: string) =>
  `${invitation}:${createHmac('sha256', secret('invitations')).update(invitation).digest('base64url')}`

/** The `_id` of the invitation with this token. The invitation may have been used or cancelled. */
function readToken(token: string): string | undefined {
  const invitation = token.slice(0, token.lastIndexOf(':'))
  return isSame(token, createToken(invitation)) ? invitation : undefined
}

/**
 * The sign-up page for the group, with the invited email filled in. The link doesn't contain the group's invite code, since it must stop
 * working when the invitation is cancelled, but not when the code changes.
 */
const signUpPath = ({ _id }: GroupRecord, email: string) =>
  withQuery('/signup', { groupId: _id, returnTo: `/g/${_id}`, email, invitation: createToken(pairId(_id, email)) })

/** Whether this is the token of an open invitation to the address. New users with such a token needn't confirm the address. */
export const isInvitationToken = (token: string, email: string) => emailInvites.get(readToken(token))?.userEmail === email

/** Invitations that haven't been accepted yet. People who signed up anonymously are listed by email until they accept. */
export const openEmailInvites = ({ _id: group }: GroupRecord) =>
  emailInvites.list({ group }, { order: 'since' }).filter(({ userEmail }) => {
    const account = users.first({ email: userEmail })
    return !account || account.isAnonymous || !memberships.get(pairId(group, account._id))
  })

/**
 * Invites all email addresses in the text, and returns how many people were invited and how many are already members. People who were
 * removed from the group are only invited if theirs is the only address: in a long list, the admin may have overlooked them.
 */
export async function inviteByEmail(actor: UserRecord, group: GroupRecord, text: string, host: string | null | undefined, isFile = false) {
  const { addresses, notUnderstood } = findEmails(text)
  ensure(addresses.length > 0, 'None of these is an email address.')
  ensure(addresses.length <= MAX_INVITATIONS, `Please invite no more than ${MAX_INVITATIONS} people at once.`)
  // Only people with a confirmed email or phone number can send this many emails.
  ensure(hasConfirmedContact(actor), 'Please confirm your email address first. You can ask for the email again on your profile.')
  rateLimits.invitations.consumeFor(actor, addresses.length)
  const name = { userText: group.profile.full_name, safeText: 'a group' }
  const isAlone = addresses.length === 1
  const addressesOfRemoved = new Set(removedAddresses(group))
  const removed: string[] = []
  let members = 0
  await forEachInBatches(addresses, (email) => {
    const current = groups.get(group._id)
    ensure(current && isGroupAdmin(users.get(actor._id), current), 'Only administrators of the group can do this.')
    const account = users.first({ email })
    const person = account?.isVerified ? account : undefined
    if (isHero(account) || (person && !canContact(actor, person))) return
    const membership = account && memberships.get(pairId(group._id, account._id))
    const isMember = isMemberOrAdmin(membership?.standing)
    if (isMember && !account?.isAnonymous) {
      members += 1
      return
    }
    // An account with an unconfirmed address doesn't count as removed: the address may belong to somebody else.
    if (!isAlone && (person ? isRemovedFrom(person, group) : addressesOfRemoved.has(email))) {
      removed.push(email)
      return
    }
    const _id = pairId(group._id, email)
    const invitation = emailInvites.get(_id) ?? (membership?.standing === 'invited' ? membership : undefined)
    // Files are often corrected and imported again. Those who were invited the first time don't need a second email.
    if (isFile && invitation && invitation.since > Date.now() - DAY) return
    if (person) ensureCanReadmit(actor, group, person)
    if (person && !person.isAnonymous) invite(actor, group, person, 'member')
    else {
      emailInvites.remove(_id)
      emailInvites.insert({
        _id,
        group: group._id,
        userEmail: email,
        role: 'member',
        message: null,
        by: actor._id,
        isAlone,
        since: Date.now(),
      })
    }
    if (isMember) return
    rateLimits.emailsToOne.consume(`${currentCaller()} ${email}`)
    sendMail(
      actor,
      email,
      mailText`Join ${name}`,
      mailText`${{ userText: actor.profile.full_name, safeText: 'Somebody' }} invites you to join ${name}:
${person ? loginLink(`/g/${group._id}`, person, host) : linkTo(signUpPath(group, email), host)}`,
    )
  })
  return { invited: addresses.length - members - removed.length, members, removed, notUnderstood }
}

export const isInvitedByEmail = (group: GroupRecord, email: string | null | undefined) =>
  emailInvites.get(pairId(group._id, normalizeEmail(email) ?? '')) !== undefined

/**
 * Makes the invitation with this token the user's own, even if it was sent to another address than that of their account. Returns its group.
 * People who were removed from the group still need approval: the admin has invited an address, not them.
 */
export function claimInvitation(user: UserRecord, token: string): GroupRecord | undefined {
  const _id = readToken(token)
  const invitation = emailInvites.get(_id)
  const group = groups.get(_id?.split(':')[0])
  if (invitation && group && !isGroupMember(user, group) && !isRemovedFrom(user, group)) {
    emailInvites.remove(invitation._id)
    invite(users.get(invitation.by) ?? user, group, user, 'member')
  }
  return group
}

/** Turns invitations to the user's newly confirmed email address into invitations for the user, or approves their pending request. */
export function acceptEmailInvites(user: UserRecord) {
  if (!user.email) return
  for (const { _id, group: groupId, by, isAlone, since } of emailInvites.list({ userEmail: user.email })) {
    emailInvites.remove(_id)
    const group = groups.get(groupId)
    const standing = memberships.get(pairId(groupId, user._id))?.standing
    const removal = group && lastRemoval(user, group)
    if (!group || isMemberOrAdmin(standing) || (removal && (removal >= since || !isAlone))) continue
    const accept = standing === 'requested' ? approve : invite
    accept(users.get(by) ?? user, group, user, 'member')
  }
}
