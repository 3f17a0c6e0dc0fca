import { findEmails } from 'qv-core/rules/findEmails'
import { normalizeEmail } from '../account/accounts'
import { loginLink } from '../account/emails'
import { marks } from '../card/marks'
import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { rateLimits } from '../limits/rateLimits'
import { linkTo, mailText, sendMail } from '../mail/sendMail'
import { notify } from '../notification/notify'
import { canContact, hasConfirmedContact, isGroupAdmin, isHero } from '../permissions'
import { forEachInBatches } from '../scheduling/backgroundJobs'
import { type GroupRecord, groups, memberships, pairId, type UserRecord, users } from '../store/records'
import { emailInvites } from './emailInviteRecords'
import { invite } from './joining'
import { isMemberOrAdmin, setStanding } from './standing'

const MAX_INVITATIONS = 2000

/** The screen that signs up for the group: by its code, else by the invited address, which is filled in either way. */
const signUpPath = ({ _id, settings }: GroupRecord, email: string) =>
  `${settings.shortCode ? `/signup-group/${encodeURIComponent(settings.shortCode)}?` : `/signup?groupId=${_id}&returnTo=/g/${_id}&`}email=${encodeURIComponent(email)}`

/** The invitations to addresses of people who have no place in the group yet. Who has no name stays an address until he accepts. */
export const openEmailInvites = ({ _id: group }: GroupRecord) =>
  emailInvites.list({ group }, { order: 'since' }).filter(({ userEmail }) => {
    const known = users.first({ email: userEmail })
    return !known || known.isAnonymous || !memberships.get(pairId(group, known._id))
  })

/** Invites everybody whose address stands in the text, and tells how many that are. */
export async function inviteAddresses(actor: UserRecord, group: GroupRecord, text: string, host: string | null | undefined) {
  const { addresses, notUnderstood } = findEmails(text)
  ensure(addresses.length > 0, 'None of these is an email address.')
  ensure(addresses.length <= MAX_INVITATIONS, `Please invite no more than ${MAX_INVITATIONS} people at once.`)
  // Somebody has to answer for what so many people get in our name.
  ensure(hasConfirmedContact(actor), 'Please confirm your email address first.')
  rateLimits.invitations.consumeFor(actor, addresses.length)
  const name = { theirs: group.profile.full_name, ours: 'a group' }
  let members = 0
  await forEachInBatches(addresses, (email) => {
    const present = groups.get(group._id)
    ensure(present && isGroupAdmin(users.get(actor._id), present), 'Only administrators of the group can do this.')
    const known = users.first({ email })
    const person = known?.isVerified ? known : undefined
    if (isHero(known) || (person && !canContact(actor, person))) return
    const isMember = known && isMemberOrAdmin(memberships.get(pairId(group._id, known._id))?.standing)
    if (isMember && !known.isAnonymous) {
      members += 1
      return
    }
    if (person && !person.isAnonymous) invite(actor, group, person, 'member')
    else {
      const _id = pairId(group._id, email)
      emailInvites.remove(_id)
      emailInvites.insert({ _id, group: group._id, userEmail: email, role: 'member', message: null, by: actor._id, since: Date.now() })
    }
    if (isMember) return
    rateLimits.emailsToOne.consume(`${currentCaller()} ${email}`)
    sendMail(
      actor,
      email,
      mailText`Join ${name}`,
      mailText`${{ theirs: actor.profile.full_name, ours: 'Somebody' }} invites you to join ${name}:
${person ? loginLink(`/g/${group._id}`, person, host) : linkTo(signUpPath(group, email), host)}`,
    )
  })
  return { invited: addresses.length - members, members, notUnderstood }
}

export const isInvitedByEmail = (group: GroupRecord, email: string | null | undefined) =>
  emailInvites.get(pairId(group._id, normalizeEmail(email) ?? '')) !== undefined

/** Once an address is confirmed, what was sent to it belongs to the person: he is in where he had asked already. */
export function acceptEmailInvites(user: UserRecord) {
  if (!user.email) return
  for (const { _id, group: groupId, by, since } of emailInvites.list({ userEmail: user.email })) {
    emailInvites.remove(_id)
    const group = groups.get(groupId)
    const standing = memberships.get(pairId(groupId, user._id))?.standing
    // A host may have put him out since.
    const putOut = marks.first({ kind: 'putOut', user: user._id, target: groupId })
    if (!group || isMemberOrAdmin(standing) || (putOut && putOut.at >= since)) continue
    if (standing === 'requested') {
      setStanding(group, user._id, 'member')
      notify('groupAccessApproved', [user._id], { actor: users.get(by) ?? user, group })
    } else invite(users.get(by) ?? user, group, user, 'member')
  }
}
