import { safeReturnTo } from 'qv-core/config/urls'
import { useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useRouteHistory } from '../navigation/RouteHistoryProvider'

/** The parameter's value if the URL has it exactly once. */
export function getSingleParam(name: string, search: string) {
  const values = new URLSearchParams(search).getAll(name)
  return values.length === 1 ? values[0] : ''
}

/** Leaves a page for the URL in `returnTo`, or else for the previous page. */
export function useGoBack() {
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  const { previous } = useRouteHistory()
  // Remember the previous page when this one opens, because navigation within the page changes `previous`.
  const [origin] = useState(previous.pathname === pathname ? '/home' : previous.pathname + previous.search + previous.hash)
  return () => navigate(safeReturnTo(getSingleParam('returnTo', search), origin))
}
