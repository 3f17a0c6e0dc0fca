import { getSessionToken } from 'qv-core/client/sessionToken'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { Navigate } from 'react-router'

/** The bare address leads to the person's first page. */
export function RootRedirect() {
  const { root_redirect, root_redirect_loggedin } = getRootRedirects()
  return <Navigate replace to={getSessionToken() === null ? root_redirect : root_redirect_loggedin} />
}
