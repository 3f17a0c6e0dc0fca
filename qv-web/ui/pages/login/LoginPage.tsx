import { getSessionToken, getSessionUserId } from 'qv-core/client/sessionToken'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { getQueryParam, safeReturnTo } from 'qv-core/config/urls'
import { Navigate, useLocation, useParams } from 'react-router'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { LibraryGate } from '../../components/account/LibraryGate'
import { LoginForm } from '../../components/account/login/LoginForm'

const QUEST_LANDING = '/landing/sfl'

export default function LoginPage() {
  const { libraryURL } = useParams()
  return (
    <LibraryGate libraryUrl={libraryURL}>
      <LoginOrLeave />
    </LibraryGate>
  )
}

/** Users who are logged in continue to the page in the URL, unless it comes from another user's expired session. */
function LoginOrLeave() {
  const { search } = useLocation()
  const { root_redirect, root_redirect_loggedin } = getRootRedirects()
  if (root_redirect === QUEST_LANDING) return <Navigate replace to={QUEST_LANDING} />
  if (getSessionToken()) {
    const ended = getQueryParam('ended', search)
    const isOtherUser = ended && ended !== 'login' && ended !== getSessionUserId()
    return <Navigate replace to={safeReturnTo(isOtherUser ? null : getQueryParam('returnTo', search), root_redirect_loggedin)} />
  }
  return (
    <IntroPageLayout>
      <LoginForm loginMode={getQueryParam('mode', search) ?? undefined} />
    </IntroPageLayout>
  )
}
