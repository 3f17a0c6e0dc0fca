import { useCurrentUser } from 'qv-core/client/currentUser'
import { createCtx } from 'qv-core/utilities/createCtx'
import { useHasBeenIdle } from 'qv-core/utilities/timers'
import { type ReactNode, useState } from 'react'
import { useLocation } from 'react-router'
import { preloadedScreen } from '../generic/lazyScreen'
import type { EngagementSampling } from './useEngagementSampling'

const Sampling = preloadedScreen(() => import('./useEngagementSampling'))

const PENDING: EngagementSampling = {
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

/** Whether `useEngagementSampling` hasn't run yet, for example because its code is still loading. */
export const useIsSamplingPending = () => useEngagementSamplingContext() === PENDING

export const isHome = ({ pathname }: Pick<Location, 'pathname'>) => /^\/(home|newsfeed)\b/.test(pathname)

/** Holds the home page's cards above the routes, so that the page appears at once and as the user left it. */
export function EngagementSamplingProvider({ children }: { children: ReactNode }) {
  const { currentUser } = useCurrentUser()
  const [sampling, setSampling] = useState(PENDING)
  // On other pages, the cards are fetched once the browser is idle.
  const isAtHome = isHome(useLocation())
  const hasBeenIdle = useHasBeenIdle()
  return (
    <Provider value={sampling}>
      {currentUser && (isAtHome || hasBeenIdle) && <Sampling report={setSampling} />}
      {children}
    </Provider>
  )
}
