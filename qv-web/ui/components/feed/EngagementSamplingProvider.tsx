import { useCurrentUser } from 'qv-core/client/currentUser'
import { createCtx } from 'qv-core/utilities/createCtx'
import { useHasBeenIdle } from 'qv-core/utilities/timers'
import { type ReactNode, useState } from 'react'
import { useLocation } from 'react-router'
import { preloadedScreen } from '../generic/lazyScreen'
import type { EngagementSampling } from './useEngagementSampling'

const Sampling = preloadedScreen(() => import('./useEngagementSampling'))

const NOTHING_YET: EngagementSampling = {
  sampledCards: undefined,
  hasMoreResults: false,
  setRef: () => undefined,
  getNextPage: async () => undefined,
  refetch: async () => undefined,
  isLoading: true,
  whatsNewCards: [],
  pendingNews: 0,
  showNews: () => undefined,
  refetchNews: async () => undefined,
  refetchNewContent: async () => undefined,
  isLoadingNews: true,
  isSettled: false,
}

const [useEngagementSamplingContext, Provider] = createCtx<EngagementSampling>()

export { useEngagementSamplingContext }

/** For a moment, at the beginning. */
export const useIsSamplingPending = () => useEngagementSamplingContext() === NOTHING_YET

export const isHome = ({ pathname }: Pick<Location, 'pathname'>) => /^\/(home|newsfeed)\b/.test(pathname)

/** Holds what the home page shows, so that it is there at once and as it was left. */
export function EngagementSamplingProvider({ children }: { children: ReactNode }) {
  const { currentUser } = useCurrentUser()
  const [sampling, setSampling] = useState(NOTHING_YET)
  // Whoever begins elsewhere needs it later.
  const isAtHome = isHome(useLocation())
  const wasQuiet = useHasBeenIdle()
  return (
    <Provider value={sampling}>
      {currentUser && (isAtHome || wasQuiet) && <Sampling report={setSampling} />}
      {children}
    </Provider>
  )
}
