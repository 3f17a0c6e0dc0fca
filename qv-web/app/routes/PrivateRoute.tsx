import { getSessionToken } from 'qv-core/client/sessionToken'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import type { ReactNode } from 'react'
import { Navigate, useLocation } from 'react-router'

/** Sends a visitor to the login, from where they come back. Who is logged in may not be known yet, the login itself is. */
export function PrivateRoute({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation()
  if (getSessionToken() !== null) return children
  const login = `/login?returnTo=${encodeURIComponent(pathname + search)}`
  return <Navigate replace to={getBrandedConfig().private_route_redirect ?? login} />
}
