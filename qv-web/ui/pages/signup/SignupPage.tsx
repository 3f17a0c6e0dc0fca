import { APP_CONFIG } from 'qv-core/config/appConfig'
import { getDefaultGroupCode } from 'qv-core/config/brandedConfig'
import { getQueryParam } from 'qv-core/config/urls'
import { useLibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'
import { useGetClaimAccountUserInfoQuery, useUserQuery } from 'qv-core/graphql/user/generated/queries'
import { useLocation, useParams } from 'react-router'
import { useDefaultGroup } from '../../components/account/useDefaultGroup'
import { useGroupLookup } from '../../components/account/useGroupLookup'
import { NotFoundPage } from '../../components/generic/NotFoundPage'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { SignupPageBody } from './SignupPageBody'

/** Finds out what the user is signing up for, and whether an account has been prepared for them. */
export default function SignupPage() {
  const { search } = useLocation()
  const parameters = useParams()
  const { userId, claimToken, ticketId, ticketTransferToken } = parameters
  const defaultGroup = useDefaultGroup()
  const hasOwnCode = parameters.shortCode !== undefined && parameters.shortCode !== getDefaultGroupCode()
  const groupId = getQueryParam('groupId', search)
  const invitationToken = getQueryParam('invitation', search)
  const defaultCode = invitationToken ? undefined : defaultGroup.code
  const shortCode = hasOwnCode ? parameters.shortCode : defaultCode
  const email = getQueryParam('email', search)
  const libraryUrl = shortCode || groupId ? undefined : (parameters.libraryURL ?? APP_CONFIG.public.defaultMembershipUrl)

  const temporaryUser = useUserQuery({ variables: { _id: userId ?? '', temp: true }, skip: !userId })
  const claimedUser = useGetClaimAccountUserInfoQuery({
    variables: { email: email ?? '', claimToken: claimToken ?? '' },
    skip: !email || !claimToken,
    fetchPolicy: 'no-cache',
  })
  const group = useGroupLookup({ shortCode, groupId, accessByEmail: email })
  const library = useLibraryByUrlQuery({ variables: { url: libraryUrl ?? '' }, skip: !libraryUrl })

  const lookups = [defaultGroup, temporaryUser, claimedUser, group, library]
  const failed = lookups.find(({ error }) => error)
  if (failed) return <LoadFailure error={failed.error} retry={() => failed.refetch()} />
  if (lookups.some(({ loading }) => loading)) return <LoadingIndicator count={1} />

  const isInvited = claimToken || (ticketId && ticketTransferToken)
  const isUnknown = (shortCode || groupId || libraryUrl) && !group.group && !library.data?.cardByUrl
  if (isUnknown && !isInvited) return <NotFoundPage />
  return (
    <SignupPageBody
      defaultUserObject={temporaryUser.data?.user ?? claimedUser.data?.getClaimAccountUserInfo}
      library={library.data?.cardByUrl}
      membershipGroup={group.group}
      claimToken={claimToken}
      invitationToken={invitationToken}
      ticketId={ticketId}
      ticketTransferToken={ticketTransferToken}
    />
  )
}
