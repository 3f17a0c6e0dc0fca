import { getSessionToken } from 'qv-core/client/sessionToken'
import { getLoginPath } from 'qv-core/config/brandedConfig'
import { withQuery } from 'qv-core/config/urls'
import type { ReactNode } from 'react'
import { Navigate, useLocation } from 'react-router'

interface PrivateRouteProps {
  /** The path of the login page, if it isn't the site's usual one. */
  login?: string
  children: ReactNode
}

/**
 * A route guard: redirects visitors to the login, from which they return here. It only checks the session token, as the user may still be
 * loading.
 */
export function PrivateRoute({ login, children }: PrivateRouteProps) {
  const { pathname, search } = useLocation()
  if (getSessionToken() !== null) return children
  const returnTo = pathname + search
  return <Navigate replace to={login ? withQuery(login, { returnTo }) : getLoginPath(returnTo)} />
}
