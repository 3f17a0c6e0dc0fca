import { getSessionToken } from 'qv-core/client/sessionToken'
import { getLoginPath } from 'qv-core/config/brandedConfig'
import { withQuery } from 'qv-core/config/urls'
import type { ReactNode } from 'react'
import { Navigate, useLocation } from 'react-router'

interface PrivateRouteProps {
  /** The login that belongs to the page, in place of the site's own. */
  login?: string
  children: ReactNode
}

/** Sends a visitor to the login, from where they come back. Who is logged in may not be known yet, the login itself is. */
export function PrivateRoute({ login, children }: PrivateRouteProps) {
  const { pathname, search } = useLocation()
  if (getSessionToken() !== null) return children
  const returnTo = pathname + search
  return <Navigate replace to={login ? withQuery(login, { returnTo }) : getLoginPath(returnTo)} />
}
