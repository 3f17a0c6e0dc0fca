import { findAddresses } from 'qv-core/rules/addressList'
import { emailAddress } from '../account/accounts'
import { wayTo } from '../account/letters'
import { brakes } from '../brake'
import { marks } from '../card/marks'
import { inPieces } from '../errands'
import { callerNow } from '../http/caller'
import { notify } from '../notification/notify'
import { letter, linkTo, sendMail } from '../outbox'
import { type GroupRecord, groups, memberships, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { administersGroup, isConfirmed, isHero, reaches } from '../rights'
import { emailInvites } from './emailInvite'
import { invite } from './joining'
import { isInside, setStanding } from './standing'

const MOST = 2000

/** The screen that signs up for the group: by its code, else by the invited address, which is filled in either way. */
const signUpPath = ({ _id, settings }: GroupRecord, email: string) =>
  `${settings.shortCode ? `/signup-group/${encodeURIComponent(settings.shortCode)}?` : `/signup?groupId=${_id}&returnTo=/g/${_id}&`}email=${encodeURIComponent(email)}`

/** The invitations to addresses of people who have no place in the group yet. Who has no name stays an address until he accepts. */
export const openEmailInvites = ({ _id: group }: GroupRecord) =>
  emailInvites.list({ group }, { order: 'since' }).filter(({ userEmail }) => {
    const known = users.first({ email: userEmail })
    return !known || known.isAnonymous || !memberships.get(pair(group, known._id))
  })

/** Invites everybody whose address stands in the text, and tells how many that are. */
export async function inviteAddresses(actor: UserRecord, group: GroupRecord, text: string, host: string | null | undefined) {
  const { addresses, notUnderstood } = findAddresses(text)
  demand(addresses.length > 0, 'There is no email address among these.')
  demand(addresses.length <= MOST, `Please invite no more than ${MOST} people at once.`)
  // Somebody has to answer for what so many people get in our name.
  demand(isConfirmed(actor), 'Please confirm your email address first.')
  brakes.invitations.takeFor(actor, addresses.length)
  const name = { theirs: group.profile.full_name, ours: 'a group' }
  let members = 0
  await inPieces(addresses, (email) => {
    const present = groups.get(group._id)
    demand(present && administersGroup(users.get(actor._id), present), 'Only administrators of the group can do this.')
    const known = users.first({ email })
    const person = known?.isVerified ? known : undefined
    if (isHero(known) || (person && !reaches(actor, person))) return
    const isMember = known && isInside(memberships.get(pair(group._id, known._id))?.standing)
    if (isMember && !known.isAnonymous) {
      members += 1
      return
    }
    if (person && !person.isAnonymous) invite(actor, group, person, 'member')
    else {
      const _id = pair(group._id, email)
      emailInvites.remove(_id)
      emailInvites.insert({ _id, group: group._id, userEmail: email, role: 'member', message: null, by: actor._id, since: Date.now() })
    }
    if (isMember) return
    brakes.lettersToOne.take(`${callerNow()} ${email}`)
    sendMail(
      actor,
      email,
      letter`Join ${name}`,
      letter`${{ theirs: actor.profile.full_name, ours: 'Somebody' }} invites you to join ${name}:
${person ? wayTo(`/g/${group._id}`, person, host) : linkTo(signUpPath(group, email), host)}`,
    )
  })
  return { invited: addresses.length - members, members, notUnderstood }
}

export const isInvitedByMail = (group: GroupRecord, email: string | null | undefined) =>
  emailInvites.get(pair(group._id, emailAddress(email) ?? '')) !== undefined

/** Once an address is confirmed, what was sent to it belongs to the person: he is in where he had asked already. */
export function takeMailedInvitations(user: UserRecord) {
  if (!user.email) return
  for (const { _id, group: groupId, by, since } of emailInvites.list({ userEmail: user.email })) {
    emailInvites.remove(_id)
    const group = groups.get(groupId)
    const standing = memberships.get(pair(groupId, user._id))?.standing
    // A host may have put him out since.
    const putOut = marks.first({ kind: 'putOut', user: user._id, target: groupId })
    if (!group || isInside(standing) || (putOut && putOut.at >= since)) continue
    if (standing === 'requested') {
      setStanding(group, user._id, 'member')
      notify('groupAccessApproved', [user._id], { actor: users.get(by) ?? user, group })
    } else invite(users.get(by) ?? user, group, user, 'member')
  }
}
