import { ServerError, ServerParseError } from '@apollo/client'
import { useSafeTimeout } from 'qv-core/utilities/timers'
import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from 'react-i18next'
import './LoaderBar.css'

const BAR_CLASSES = {
  loading_none: '',
  loading_start: 'initiate',
  loading_waiting: 'initiate interim',
  loading_finishing: 'initiate interim end',
  loading_finished: 'initiate interim end finished',
  loading_error: 'initiate interim end error',
  loading_error_finished: 'initiate interim end error finished',
}
type BarState = keyof typeof BAR_CLASSES

const CAN_START: BarState[] = ['loading_none', 'loading_finished', 'loading_error_finished']
const CAN_FINISH: BarState[] = ['loading_start', 'loading_waiting']

interface LoaderBarProps {
  isLoading: boolean
  error?: { message: string } | null
}

/** A thin bar at the top of the window while a request is running. An error is shown in its place for three seconds. */
export function LoaderBar({ isLoading, error }: LoaderBarProps) {
  const [state, setState] = useState<BarState>('loading_none')
  const after = useSafeTimeout()
  const { t } = useTranslation()

  // biome-ignore lint/correctness/useExhaustiveDependencies: only a change of isLoading starts or ends the bar
  useEffect(() => {
    const schedule = (milliseconds: number, next: BarState) => after(milliseconds, () => setState(next))
    if (isLoading && CAN_START.includes(state)) {
      setState('loading_start')
      // If loading has failed meanwhile, its message stays.
      after(800, () => setState((current) => (current === 'loading_error' ? current : 'loading_waiting')))
    }
    if (!isLoading && CAN_FINISH.includes(state)) {
      setState(error ? 'loading_error' : 'loading_finishing')
      schedule(error ? 3000 : 1000, error ? 'loading_error_finished' : 'loading_finished')
      schedule(error ? 3300 : 1100, 'loading_none')
    }
  }, [isLoading])

  const root = document.getElementById('modal-super-root')
  if (!root) return null

  // The error texts of browsers ("Failed to fetch") and proxies aren't meant for users.
  const sentence =
    error instanceof TypeError || ServerError.is(error) || ServerParseError.is(error)
      ? t('common:action_failed', "That didn't work. Please try again.")
      : error?.message.replace('GraphQL error:', '')
  const failed = state === 'loading_error' || state === 'loading_error_finished'
  return createPortal(
    <div className={`loader-bar-wrapper ${failed ? 'error' : ''}`.trimEnd()}>
      <div role={failed ? 'alert' : undefined} className={`loader-bar ${BAR_CLASSES[state]}`.trimEnd()}>
        {sentence}
      </div>
    </div>,
    root,
  )
}
