import { getSessionToken } from 'qv-core/client/sessionToken'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useLibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'
import { useTranslation } from 'react-i18next'
import { Link, Route, Routes } from 'react-router'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { ForgotPasswordForm } from '../../components/account/reset/ForgotPasswordForm'
import { ResetPasswordForm } from '../../components/account/reset/ResetPasswordForm'
import { RestorePhoneForm } from '../../components/account/reset/RestorePhoneForm'
import { useAuthLink } from '../../components/account/useAuthLink'

export default function ResetPage() {
  const { t } = useTranslation()
  const authLink = useAuthLink()
  const url = APP_CONFIG.public.defaultMembershipUrl
  const { data } = useLibraryByUrlQuery({ variables: { url: url ?? '' }, skip: !url })

  return (
    <IntroPageLayout rightColumnImage={data?.cardByUrl?.media?.logoLight}>
      <Routes>
        <Route index element={<ForgotPasswordForm />} />
        <Route path="password/:token" element={<ResetPasswordForm />} />
        <Route path="phone/:token" element={<RestorePhoneForm />} />
      </Routes>
      {getSessionToken() === null && (
        <p className="account-footer">
          <Link to={authLink('/login')}>{t('common:imports.qvWeb.ui.pages.login.loginForm.back_to_login', 'Back to login')}</Link>
        </p>
      )}
    </IntroPageLayout>
  )
}
