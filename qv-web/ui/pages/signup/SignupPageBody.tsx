import { getSessionToken } from 'qv-core/client/sessionToken'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { getQueryParam, safeReturnTo, withQuery } from 'qv-core/config/urls'
import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Navigate, useLocation, useParams } from 'react-router'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { EmailedInvitation } from '../../components/account/join/EmailedInvitation'
import { hasSignupQuestions } from '../../components/account/join/joinRules'
import type { SignupTarget } from '../../components/account/signup/newUserInput'
import { SignupContainer } from '../../components/account/signup/SignupContainer'
import type { PreparedAccount } from '../../components/account/signup/signupState'
import { useCreateAccount } from '../../components/account/signup/useCreateAccount'
import { useLogoutAction } from '../../components/navigation/useLogout'
import { Button } from '../../dsc/button/Button'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'

interface SignupPageBodyProps extends SignupTarget {
  defaultUserObject?: PreparedAccount | null
}

export function SignupPageBody({ defaultUserObject, ...context }: SignupPageBodyProps) {
  const { membershipGroup: group, claimToken, invitationToken, ticketId, ticketTransferToken } = context
  const { search } = useLocation()
  const { shortCode: routeCode } = useParams()
  // Read once, because the login at the end of the sign-up must not change this page.
  const [isLoggedIn] = useState(getSessionToken() !== null)
  const affiliateCode = getQueryParam('affiliate', search)
  const email = getQueryParam('email', search)
  // Check the link first, so that nobody fills in five pages in vain.
  const [isUsedLink] = useState(Boolean(claimToken && email && !defaultUserObject))
  const target = { ...context, affiliateCode, invitedEmail: claimToken ? undefined : email }
  const returnTo = getQueryParam('returnTo', search)
  const home = routeCode && group ? `/g/${group._id}` : '/dashboard'
  const { create, isRunning, error } = useCreateAccount(target, safeReturnTo(returnTo, home))

  const isMember = group?.groupActionsAllowed?.includes(GroupAction.LeaveGroup)
  const code = invitationToken ? undefined : group?.settings?.shortCode
  const customFieldsSignupOnly = isLoggedIn && Boolean(code && group && hasSignupQuestions(group))
  if (isLoggedIn && claimToken && defaultUserObject) return <OtherUsersClaimLink name={defaultUserObject.profile?.full_name} />
  if (isLoggedIn && invitationToken && group && !isMember) return <EmailedInvitation group={group} token={invitationToken} />
  if (isLoggedIn && !customFieldsSignupOnly) {
    const affiliate = affiliateCode ? `?affiliate=${encodeURIComponent(affiliateCode)}` : ''
    // Without a code the user can join on the group's own page.
    const ownPage = ticketId ? `/claim-ticket/${ticketId}/${ticketTransferToken}` : group && `/g/${group._id}`
    const destination = ownPage ?? safeReturnTo(returnTo, getRootRedirects().root_redirect_loggedin)
    return <Navigate replace to={code ? `/add-group/${encodeURIComponent(code)}${affiliate}` : destination} />
  }
  // Links in emails must keep working. If the account has already been claimed, the user logs in instead of signing up.
  if (isUsedLink && returnTo) return <Navigate replace to={withQuery('/login?mode=email', { returnTo })} />
  if (isUsedLink) return <UsedClaimLink />
  return (
    <IntroPageLayout rightColumnImage={group && (group.profile?.coverPhoto || getDefaultCoverImage(group.profile?.full_name))}>
      <LoaderBar isLoading={isRunning} />
      <SignupContainer
        {...target}
        defaultUserObject={defaultUserObject}
        // Logged-in people only answer questions. Their email address would be rejected, as it has an account.
        autofillEmail={isLoggedIn ? undefined : email}
        customFieldsSignupOnly={customFieldsSignupOnly}
        createUser={create}
        createUserData={{ loading: isRunning, error }}
      />
    </IntroPageLayout>
  )
}

/** Shown if the link is for another account than the one that is logged in. */
function OtherUsersClaimLink({ name }: { name?: string | null }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.foreign_link' })
  const [logOut, { isRunning }] = useLogoutAction(0, () => leavePage(() => location.reload()))
  return (
    <EmptyState
      isPage
      type="error"
      declaration={t('title', 'This link belongs to another account')}
      instruction={t('explanation', 'It opens the account of {{name}}. Please log out first.', { name })}
    >
      <Button loading={isRunning} onClick={logOut}>
        {t('log_out', 'Log out')}
      </Button>
    </EmptyState>
  )
}

/** Offers a password reset link, which works whether or not the account has been claimed. */
function UsedClaimLink() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.spent_link' })
  return (
    <EmptyState
      isPage
      type="error"
      declaration={t('title', 'This link no longer works')}
      instruction={t('explanation', 'It has already been used, or it has expired. We can send you a new one.')}
      buttonTitle={t('new_link', 'Send me a new link')}
      buttonLink="/reset"
    />
  )
}
