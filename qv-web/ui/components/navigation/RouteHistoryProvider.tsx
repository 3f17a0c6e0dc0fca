import { createCtx } from 'qv-core/utilities/createCtx'
import { type ReactNode, useState } from 'react'
import { type Location, useLocation } from 'react-router'

interface RouteHistory {
  previous: Location
  current: Location
  /** False on the first page; `previous` is then that page itself. */
  previousRouteExists: boolean
}

const [useRouteHistory, Provider] = createCtx<RouteHistory>()

export { useRouteHistory }

export function RouteHistoryProvider({ children }: { children: ReactNode }) {
  const location = useLocation()
  const [history, setHistory] = useState<RouteHistory>({ previous: location, current: location, previousRouteExists: false })
  if (history.current !== location) setHistory({ previous: history.current, current: location, previousRouteExists: true })
  return <Provider value={history}>{children}</Provider>
}
