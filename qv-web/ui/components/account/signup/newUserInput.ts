import { APP_CONFIG } from 'qv-core/config/appConfig'
import type { LibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'
import type { CreateUserMutationVariables } from 'qv-core/graphql/user/generated/mutations'
import { toAddressInput } from '../../../dsc/location/locationValue'
import type { MembershipGroup } from '../useGroupLookup'
import { answersInput } from './questionPages'
import type { SignupState } from './signupState'

/** What the visitor signs up for, and the parameters of the link they followed. */
export interface SignupTarget {
  library?: LibraryByUrlQuery['cardByUrl']
  membershipGroup?: MembershipGroup | null
  affiliateCode?: string | null
  /** The email address at which the person was invited to the group. */
  invitedEmail?: string | null
  /** From the link in the invitation. */
  invitationToken?: string | null
  claimToken?: string
  ticketId?: string
  ticketTransferToken?: string
}

/** The variables of the mutation that creates the account. */
export function newUserInput(state: SignupState, target: SignupTarget): CreateUserMutationVariables {
  const { library, membershipGroup, affiliateCode, claimToken, ticketId, ticketTransferToken } = target
  const { email, password, phone, phoneProof, username, isAnonymous, organization, profilePhoto } = state
  const { country, language, firstName, lastName, bio, birthday, location, protectionLevel } = state
  // The person may have entered these before choosing to be anonymous.
  const personalData = isAnonymous ? {} : { firstName, lastName, bio, birthday }
  const { autoFollowCards, autoFollowUsers, initialSubscriptions } = library?.library_settings ?? {}
  const shortCode = membershipGroup?.settings?.shortCode || null
  const useSMS = state.mode === 'phone'
  return {
    input: {
      username,
      isAnonymous,
      affiliateCode,
      ...(useSMS ? { useSMS, phoneProof } : { email, password }),
      profile: {
        vs: '1.0.0',
        followingCards: autoFollowCards ?? [],
        followingUsers: autoFollowUsers ?? [],
        initialSubscriptions,
        ...(useSMS && { phone }),
        ...personalData,
        country,
        language,
        location: location && toAddressInput(location),
        protectionLevel,
        picture: profilePhoto,
        customFields: answersInput(state.customFields),
        organization: organization?._id,
        newOrganization: organization?._id ? undefined : organization?.name,
      },
      membership: { libraryMembership: library ? library.url : APP_CONFIG.public.defaultMembershipUrl, shortCode },
      groupID: shortCode ? undefined : membershipGroup?._id,
      invitationToken: target.invitationToken,
      host: window.location.host,
    },
    claimInput: claimToken && email ? { token: claimToken, email } : undefined,
    claimTicketInput: ticketId && ticketTransferToken ? { ticketId, transferToken: ticketTransferToken } : undefined,
  }
}
