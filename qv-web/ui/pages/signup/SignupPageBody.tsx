import { getSessionToken } from 'qv-core/client/sessionToken'
import { getQueryParam, safeReturnTo } from 'qv-core/config/addresses'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Navigate, useLocation, useParams } from 'react-router'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { asksQuestions } from '../../components/account/join/joinRules'
import type { SignupTarget } from '../../components/account/signup/newUserInput'
import { SignupContainer } from '../../components/account/signup/SignupContainer'
import type { KnownPerson } from '../../components/account/signup/signupState'
import { useCreateAccount } from '../../components/account/signup/useCreateAccount'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'

interface SignupPageBodyProps extends SignupTarget {
  defaultUserObject?: KnownPerson | null
}

export function SignupPageBody({ defaultUserObject, ...found }: SignupPageBodyProps) {
  const { search } = useLocation()
  const { shortCode: routeCode } = useParams()
  // The login at the end of the sign-up changes nothing here any more.
  const [isLoggedIn] = useState(getSessionToken() !== null)
  const affiliateCode = getQueryParam('affiliate', search)
  const email = getQueryParam('email', search)
  // Nobody fills in five pages for an account that the last one refuses.
  const [isSpentLink] = useState(Boolean(found.claimToken && email && !defaultUserObject))
  const target = { ...found, affiliateCode, invitedEmail: found.claimToken ? undefined : email }
  const { membershipGroup: group } = found
  const home = routeCode && group ? `/g/${group._id}` : '/dashboard'
  const { create, isRunning, error } = useCreateAccount(target, safeReturnTo(getQueryParam('returnTo', search), home))

  const code = group?.settings?.shortCode
  const customFieldsSignupOnly = isLoggedIn && Boolean(code && asksQuestions(group))
  if (isLoggedIn && !customFieldsSignupOnly) {
    const affiliate = affiliateCode ? `?affiliate=${encodeURIComponent(affiliateCode)}` : ''
    // Without a code the way in is on the group's own page.
    const other = group ? `/g/${group._id}` : getRootRedirects().root_redirect_loggedin
    return <Navigate replace to={code ? `/add-group/${code}${affiliate}` : other} />
  }
  if (isSpentLink) return <SpentClaimLink />
  return (
    <IntroPageLayout rightColumnImage={group && (group.profile?.coverPhoto || getDefaultCoverImage(group.profile?.full_name))}>
      <LoaderBar isLoading={isRunning} />
      <SignupContainer
        {...target}
        defaultUserObject={defaultUserObject}
        autofillEmail={email}
        customFieldsSignupOnly={customFieldsSignupOnly}
        createUser={create}
        createUserData={{ loading: isRunning, error }}
      />
    </IntroPageLayout>
  )
}

/** The link that is sent from there fits the account, claimed or not. */
function SpentClaimLink() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.spent_link' })
  return (
    <EmptyState
      isPage
      type="error"
      declaration={t('title', 'This link no longer works')}
      instruction={t('explanation', 'It has been used already, or it is too old. We can send you a new one.')}
      buttonTitle={t('new_link', 'Send me a new link')}
      buttonLink="/reset"
    />
  )
}
