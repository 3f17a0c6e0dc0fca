import { getSessionToken } from 'qv-core/client/sessionToken'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { Navigate } from 'react-router'

/** Redirects "/" to the user's first page. */
export function RootRedirect() {
  const { root_redirect, root_redirect_loggedin } = getRootRedirects()
  return <Navigate replace to={getSessionToken() === null ? root_redirect : root_redirect_loggedin} />
}
