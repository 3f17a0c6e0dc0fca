import type { ClaimTicketInput, ClaimUserInput, NewUser, NewUserInput, NewUserProfileInput } from 'qv-core/graphql/generated/schemaTypes'
import { findCards } from '../card/card'
import { mark } from '../card/marks'
import { claimAtSignup } from '../commerce/tickets'
import { groupByCode, signUpFor } from '../group/joining'
import { takeMailedInvitations } from '../group/mailedInvitations'
import { changedProfile } from '../people/changedProfile'
import { socialActions } from '../people/connections'
import { organizationNamed } from '../people/organizations'
import { personalFeedOf } from '../people/personalFeed'
import { cards, groups, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import type { Viewer } from '../rights'
import { transaction } from '../store/database'
import {
  demandFreeEmail,
  demandFreePhone,
  emailAddress,
  isFreeUsername,
  isGrownUp,
  openAccount,
  personName,
  usernameFrom,
} from './accounts'
import { sendClaimLetter, sendVerifyLetter } from './letters'
import { forgetMailTokens, holderOf } from './mailTokens'
import { demandPassword, hashPassword } from './password'
import { bindPhone, demandProof, phoneNumber } from './phoneCodes'

const asNewUser = ({ _id, username, email, phone, profile }: UserRecord, usedSMS: boolean): NewUser => ({
  _id,
  username,
  email,
  phone,
  picture: profile.picture,
  bio: profile.short_bio,
  usedSMS,
})

function describe(user: UserRecord, profile: NewUserProfileInput | null | undefined): UserRecord {
  const { firstName, lastName, bio, picture, birthday, country, language, location, protectionLevel, customFields, newOrganization } =
    profile ?? {}
  const organization = newOrganization ? organizationNamed(user, newOrganization)._id : profile?.organization
  const told = { picture, birthday, country, language, location, organization, protectionLevel, customFields }
  return users.update(user._id, {
    profile: changedProfile(user, { ...told, full_name: personName(firstName, lastName), short_bio: bio }),
  })
}

/** What a new person follows from the start, as his library wants it. */
function followFirst(user: UserRecord, { followingCards, followingUsers, initialSubscriptions }: NewUserProfileInput) {
  for (const { _id } of findCards([...(followingCards ?? []), ...(initialSubscriptions ?? [])])) mark('follow', user._id, _id)
  for (const person of users.getAll(followingUsers ?? []))
    if (socialActions(user, person).includes('follow')) mark('follow', user._id, person._id)
}

/** An account for somebody else, such as the author of a post or a speaker: it has no login until he claims it. */
export function prepareAccount(input: NewUserInput, tell: typeof sendClaimLetter = sendClaimLetter): NewUser {
  const email = emailAddress(input.email)
  if (email) demandFreeEmail(email)
  const full_name = personName(input.username) || personName(input.profile?.firstName, input.profile?.lastName)
  demand(full_name, 'The person needs a name.')
  const account = openAccount({
    type: 'normal',
    accountStatus: 'invited',
    username: usernameFrom(full_name),
    email,
    profile: { full_name },
  })
  const user = describe(account, input.profile)
  if (email) tell(user, email, input.host)
  return asNewUser(user, false)
}

/** The account that a mailed link lets its reader take over. */
function claimedAccount({ token, email }: ClaimUserInput): UserRecord {
  const account = holderOf('claim', token)
  demand(account?.accountStatus === 'invited', 'This link is no longer valid.')
  demand(account.email === emailAddress(email), 'Please use the email address that the link was sent to.')
  return account
}

export async function signUp(
  viewer: Viewer,
  input: NewUserInput,
  claim: ClaimUserInput | null | undefined,
  ticket: ClaimTicketInput | null | undefined,
): Promise<NewUser> {
  if (viewer && isGrownUp(viewer) && !input.password && !input.useSMS)
    return transaction(() => prepareAccount(input, (user, email, host) => sendClaimLetter(user, email, host, { by: viewer })))

  const claimed = claim ? claimedAccount(claim) : undefined
  const email = claimed?.email ?? (input.useSMS ? null : emailAddress(input.email))
  const known = email && !claimed ? users.first({ email }) : undefined
  if (known?.accountStatus === 'invited' && email) {
    sendClaimLetter(known, email, input.host)
    demand(false, 'Email already exists. We have sent a link to it with which the account becomes yours.')
  }
  if (!input.useSMS) demandPassword(input.password)
  const password = input.useSMS ? null : await hashPassword(input.password ?? '')

  const isAnonymous = input.isAnonymous ?? false
  // Who signs up without his name may have typed it before he decided that.
  const told = isAnonymous ? { ...input.profile, firstName: null, lastName: null, bio: undefined } : input.profile
  return transaction(() => {
    // Somebody else who has the letter may have been quicker.
    if (claim) claimedAccount(claim)
    const phone = input.useSMS ? phoneNumber(input.profile?.phone) : null
    if (phone && demandProof(phone)) demandFreePhone(phone, claimed?._id)
    else demandFreeEmail(email, claimed?._id)
    const wanted = input.username?.trim()
    demand(!wanted || isFreeUsername(wanted), 'Username already exists.')
    const username = wanted || usernameFrom(personName(told?.firstName, told?.lastName))

    const account = {
      type: 'normal',
      accountStatus: 'active',
      username,
      password,
      email,
      phone,
      isVerified: claimed !== undefined,
      isAnonymous,
      library: input.membership?.libraryMembership,
      affiliateCode: input.affiliateCode,
    } as const
    const blank = { full_name: username }
    const opened = claimed
      ? users.update(claimed._id, { ...account, profile: isAnonymous ? blank : undefined })
      : openAccount({ ...account, profile: blank })
    const user = describe(opened, told)
    const feed = personalFeedOf(user)
    if (feed && claimed) cards.update(feed._id, { title: user.profile.full_name })
    if (phone) bindPhone(phone, user._id)
    if (claimed) forgetMailTokens('claim', user._id)
    else if (email) sendVerifyLetter(user, email, input.host)

    followFirst(user, input.profile ?? {})
    const code = input.membership?.shortCode
    const group = (code && groupByCode(code)) || groups.get(input.groupID)
    if (group) signUpFor(user, group)
    if (claimed) takeMailedInvitations(user)
    if (ticket) claimAtSignup(user, ticket)
    return asNewUser(user, phone !== null)
  })
}
