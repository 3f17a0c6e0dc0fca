import type { ClaimTicketInput, ClaimUserInput, NewUser, NewUserInput, NewUserProfileInput } from 'qv-core/graphql/generated/schemaTypes'
import { findCards } from '../card/card'
import { setMark } from '../card/marks'
import { claimAtSignup } from '../commerce/tickets'
import { ensure } from '../errors'
import { acceptEmailInvites, claimInvitation, isInvitationToken } from '../group/emailInvitations'
import { groupByCode, joinAtSignup } from '../group/joining'
import { socialActions } from '../people/connections'
import { mergeProfile } from '../people/mergeProfile'
import { findOrAddOrganization } from '../people/organizations'
import type { Viewer } from '../permissions'
import { transaction } from '../store/database'
import { groups, type UserRecord, users } from '../store/records'
import {
  claimEmail,
  createAccount,
  ensureEmailAvailable,
  ensurePhoneAvailable,
  isAdult,
  isUsernameAvailable,
  normalizeEmail,
  personName,
  usernameFrom,
} from './accounts'
import { sendClaimEmail, sendConfirmationEmail } from './emails'
import { deleteMailTokens, findTokenOwner } from './mailTokens'
import { ensureValidPassword, hashPassword } from './password'
import { ensurePhoneConfirmed, linkPhoneToAccount, normalizePhone } from './phoneCodes'

const toNewUser = ({ _id, username, email, phone, profile }: UserRecord, usedSMS: boolean): NewUser => ({
  _id,
  username,
  email,
  phone,
  picture: profile.picture,
  bio: profile.short_bio,
  usedSMS,
})

function saveProfile(user: UserRecord, profile: NewUserProfileInput | null | undefined): UserRecord {
  const { firstName, lastName, bio, picture, birthday, country, language, location, protectionLevel, customFields, newOrganization } =
    profile ?? {}
  const organization = newOrganization ? findOrAddOrganization(user, newOrganization)._id : profile?.organization
  const fields = { picture, birthday, country, language, location, organization, protectionLevel, customFields }
  return users.update(user._id, {
    profile: mergeProfile(user, { ...fields, full_name: personName(firstName, lastName), short_bio: bio }),
  })
}

/** Follows what the library suggests to new users. */
function followDefaults(user: UserRecord, { followingCards, followingUsers, initialSubscriptions }: NewUserProfileInput) {
  for (const { _id } of findCards([...(followingCards ?? []), ...(initialSubscriptions ?? [])])) setMark('follow', user._id, _id)
  for (const person of users.getAll(followingUsers ?? []))
    if (socialActions(user, person).includes('follow')) setMark('follow', user._id, person._id)
}

/** An account for somebody else, such as the author of a post or a speaker. Nobody can log in to it until it is claimed. */
export function prepareAccount(input: NewUserInput, notifyOwner: typeof sendClaimEmail = sendClaimEmail): NewUser {
  const email = normalizeEmail(input.email)
  if (email) ensureEmailAvailable(email)
  const full_name = personName(input.username) || personName(input.profile?.firstName, input.profile?.lastName)
  ensure(full_name, 'The person needs a name.')
  const account = createAccount({
    type: 'normal',
    accountStatus: 'invited',
    username: usernameFrom(full_name),
    email,
    profile: { full_name },
  })
  const user = saveProfile(account, input.profile)
  if (email) notifyOwner(user, email, input.host)
  return toNewUser(user, false)
}

/** The prepared account that can be claimed with this emailed link. */
function claimedAccount({ token, email }: ClaimUserInput): UserRecord {
  const account = findTokenOwner('claim', token)
  ensure(account?.accountStatus === 'invited', 'This link is no longer valid.')
  ensure(account.email === normalizeEmail(email), 'Please use the email address that the link was sent to.')
  return account
}

export async function signUp(
  viewer: Viewer,
  input: NewUserInput,
  claim: ClaimUserInput | null | undefined,
  ticket: ClaimTicketInput | null | undefined,
): Promise<NewUser> {
  if (viewer && isAdult(viewer) && !input.password && !input.useSMS)
    return transaction(() => prepareAccount(input, (user, email, host) => sendClaimEmail(user, email, host, { sender: viewer })))

  const claimed = claim ? claimedAccount(claim) : undefined
  const email = claimed?.email ?? (input.useSMS ? null : normalizeEmail(input.email))
  const existing = email && !claimed ? users.first({ email }) : undefined
  if (existing?.accountStatus === 'invited' && email) {
    sendClaimEmail(existing, email, input.host)
    ensure(false, 'Email already exists. We have sent it a link that you can use to claim the account.')
  }
  if (!input.useSMS) ensureValidPassword(input.password)
  const password = input.useSMS ? null : await hashPassword(input.password ?? '')

  const isAnonymous = input.isAnonymous ?? false
  // Leave out the name and bio: users may have typed them before they chose to sign up anonymously.
  const profile = isAnonymous ? { ...input.profile, firstName: null, lastName: null, bio: undefined } : input.profile
  return transaction(() => {
    // Check the link again: it may have been used while the password was hashed.
    if (claim) claimedAccount(claim)
    const chosenName = input.username?.trim()
    ensure(!chosenName || isUsernameAvailable(chosenName), 'Username already exists.')
    // Checked last: a request that fails for another reason must not reveal whether the address or number has an account.
    const phone = input.useSMS ? normalizePhone(input.profile?.phone) : null
    const confirmedCode = phone && ensurePhoneConfirmed(phone, input.phoneProof)
    if (phone) ensurePhoneAvailable(phone, claimed?._id)
    else claimEmail(email, claimed?._id)
    const isVerified = claimed !== undefined || Boolean(email && input.invitationToken && isInvitationToken(input.invitationToken, email))
    const username = chosenName || usernameFrom(personName(profile?.firstName, profile?.lastName))

    const fields = {
      type: 'normal',
      accountStatus: 'active',
      username,
      password,
      email,
      phone,
      isVerified,
      isAnonymous,
      library: input.membership?.libraryMembership,
      affiliateCode: input.affiliateCode,
    } as const
    const emptyProfile = { full_name: username }
    const account = claimed
      ? users.update(claimed._id, { ...fields, profile: isAnonymous ? emptyProfile : undefined })
      : createAccount({ ...fields, profile: emptyProfile })
    const user = saveProfile(account, profile)
    if (confirmedCode) linkPhoneToAccount(confirmedCode, user._id)
    if (claimed) deleteMailTokens('claim', user._id)
    else if (email && !isVerified) sendConfirmationEmail(user, email, input.host)

    followDefaults(user, input.profile ?? {})
    const code = input.membership?.shortCode
    const group = (code && groupByCode(code)) || groups.get(input.groupID)
    if (isVerified) acceptEmailInvites(user)
    if (input.invitationToken) claimInvitation(user, input.invitationToken)
    if (group) joinAtSignup(user, group)
    if (ticket) claimAtSignup(user, ticket)
    return toNewUser(user, phone !== null)
  })
}
