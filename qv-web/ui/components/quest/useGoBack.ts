import { safeReturnTo } from 'qv-core/config/urls'
import { useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useRouteHistory } from '../navigation/RouteHistoryProvider'

/** The parameter's value when the address has it exactly once. */
export function getSingleParam(name: string, search: string) {
  const values = new URLSearchParams(search).getAll(name)
  return values.length === 1 ? values[0] : ''
}

/** Leaves a page for where the address says, else for where the person came from. */
export function useGoBack() {
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  const { previous } = useRouteHistory()
  // Where the person came from when the page opened; its own steps don't count.
  const [origin] = useState(previous.pathname === pathname ? '/home' : previous.pathname + previous.search + previous.hash)
  return () => navigate(safeReturnTo(getSingleParam('returnTo', search), origin))
}
