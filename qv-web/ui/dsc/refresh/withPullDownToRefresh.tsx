import { logger } from 'qv-core/services/logger'
import { useTimeout } from 'qv-core/utilities/timers'
import { type ComponentType, type ReactNode, type Ref, type TouchEvent, useRef } from 'react'
import { LOADING_ANIMATION } from '../animation/drawings'
import { LottieAnimation } from '../animation/LottieAnimation'
import './withPullDownToRefresh.css'

const log = logger('withPullDownToRefresh')

const PULL_HEIGHT = 75
const REFETCH_DELAY = 500

type Refetch = () => Promise<unknown>

/** Props that the list receives. It must pass the touch handlers on to its scrolling element. */
export interface PullDownToRefreshProps {
  onTouchStart: (event: TouchEvent) => void
  onTouchMove: (event: TouchEvent) => void
  onTouchEnd: (event: TouchEvent, refetch?: Refetch) => void
  renderPullDownToRefresh: () => ReactNode
}

interface OwnProps {
  refetch?: Refetch
  onRefreshStart?: () => void
  ref?: Ref<unknown>
}

/**
 * Adds pull-to-refresh to a list: it is refetched when the user pulls it down at its top. With `placesRefresher` the list renders the
 * indicator itself.
 */
export function withPullDownToRefresh<Props extends object>(List: ComponentType<Props>, placesRefresher = false) {
  return function PullDownToRefresh({ ref, ...props }: Omit<Props, keyof PullDownToRefreshProps | 'forwardedRef'> & OwnProps) {
    const { refresher, ...handlers } = usePullDown(props)
    const indicator = (
      <div ref={refresher} className="pull-down-to-refresh-refresher">
        <LottieAnimation lottieData={LOADING_ANIMATION} width="150" height="75" customStyle={{ opacity: 1 }} />
      </div>
    )
    const listProps = { renderPullDownToRefresh: () => placesRefresher && indicator, ...handlers, ...props, forwardedRef: ref }
    return (
      <>
        {!placesRefresher && indicator}
        <List {...(listProps as unknown as Props)} />
      </>
    )
  }
}

function usePullDown({ refetch, onRefreshStart }: OwnProps) {
  const refresher = useRef<HTMLDivElement>(null)
  const startY = useRef<number>(undefined)
  const refreshing = useRef(false)
  const release = useTimeout(REFETCH_DELAY, true, false)

  const runRefetch = async (run: Refetch | undefined) => {
    try {
      if (run) await run()
      else log.warn('No refetch function passed into pull down to refresh... no data re-loaded.')
    } catch (error) {
      log.error(error)
    }
    refresher.current?.classList.remove('pulled-down')
    refreshing.current = false
  }

  // The indicator follows the finger by its style alone, so that the list isn't re-rendered.
  return {
    refresher,
    onTouchStart({ touches }: TouchEvent) {
      if (startY.current !== undefined || !refresher.current || refresher.current.getBoundingClientRect().top < 0) return
      startY.current = touches[0].clientY
      onRefreshStart?.()
    },
    onTouchMove({ touches }: TouchEvent) {
      if (startY.current === undefined || !refresher.current) return
      const distance = touches[0].clientY - startY.current
      if (distance <= 0) return
      refresher.current.style.transition = 'none'
      refresher.current.style.height = `${Math.min(distance, PULL_HEIGHT)}px`
    },
    onTouchEnd({ changedTouches }: TouchEvent, ownRefetch?: Refetch) {
      if (startY.current === undefined || !refresher.current) return
      const pulled = changedTouches[0].clientY - startY.current > PULL_HEIGHT
      startY.current = undefined
      refresher.current.style.transition = ''
      refresher.current.style.height = ''
      refresher.current.classList.toggle('pulled-down', pulled || refreshing.current)
      if (!pulled || refreshing.current) return
      refreshing.current = true
      release.start(() => runRefetch(ownRefetch ?? refetch))
    },
  }
}
