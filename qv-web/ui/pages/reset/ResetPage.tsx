import { getSessionToken } from 'qv-core/client/sessionToken'
import { getQueryParam, safeReturnTo } from 'qv-core/config/addresses'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { useLibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'
import { useTranslation } from 'react-i18next'
import { Link, Navigate, Route, Routes, useLocation } from 'react-router'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { ForgotPasswordForm } from '../../components/account/reset/ForgotPasswordForm'
import { ResetPasswordForm } from '../../components/account/reset/ResetPasswordForm'

export default function ResetPage() {
  const { t } = useTranslation()
  const { search } = useLocation()
  const url = APP_CONFIG.public.defaultMembershipUrl
  const { data } = useLibraryByUrlQuery({ variables: { url: url ?? '' }, skip: !url })

  if (getSessionToken()) {
    return <Navigate replace to={safeReturnTo(getQueryParam('returnTo', search), getRootRedirects().root_redirect_loggedin)} />
  }
  return (
    <IntroPageLayout rightColumnImage={data?.cardByUrl?.media?.logoLight}>
      <Routes>
        <Route index element={<ForgotPasswordForm />} />
        <Route path="password/:token" element={<ResetPasswordForm />} />
      </Routes>
      <p className="account-footer">
        <Link to="/login">{t('common:imports.qvWeb.ui.pages.login.loginForm.back_to_login', 'Back to the login')}</Link>
      </p>
    </IntroPageLayout>
  )
}
