import { logger } from 'qv-core/services/logger'
import { useCallback, useEffect, useMemo, useRef, useState } from 'react'

// Timers and idle callbacks. Those that a hook starts are cancelled when its component unmounts.

const log = logger('timers')

export const sleep = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/** A single timer. Starting it again replaces the pending one, unless `cancelPrevious` is false. */
export function useTimeout(defaultDelay = 300, cancelPrevious = true, warnOnOverlap = true) {
  const pending = useRef<ReturnType<typeof setTimeout>>(undefined)
  const timer = useMemo(() => {
    const cancel = () => {
      clearTimeout(pending.current)
      pending.current = undefined
    }
    const start = (callback?: () => void, delay = defaultDelay) => {
      if (cancelPrevious) cancel()
      if (pending.current && warnOnOverlap)
        log.warn(
          'Warning a second timer was started before the first one finished! Use a second timer or cancel the first one: it still fires, but can no longer be cancelled.',
        )
      const started = setTimeout(() => {
        if (pending.current === started) pending.current = undefined
        callback?.()
      }, delay)
      pending.current = started
    }
    return { start, cancel, isRunning: () => pending.current !== undefined }
  }, [defaultDelay, cancelPrevious, warnOnOverlap])
  useEffect(() => timer.cancel, [timer])
  return timer
}

/** Returns a function that waits, calls back and then resolves. */
export function useSafeTimeout() {
  const pending = useRef(new Set<ReturnType<typeof setTimeout>>())
  useEffect(() => {
    const timers = pending.current
    return () => timers.forEach(clearTimeout)
  }, [])
  return useCallback(
    (milliseconds: number, callback?: () => void) =>
      new Promise<void>((resolve) => {
        const timer = setTimeout(() => {
          pending.current.delete(timer)
          callback?.()
          resolve()
        }, milliseconds)
        pending.current.add(timer)
      }),
    [],
  )
}

/** Returns the value, the debounced value and the setter. */
export function useDebouncedState<Value>(initial: Value, delay = 300) {
  const [value, setValue] = useState(initial)
  const [debounced, setDebounced] = useState(initial)
  const [fixedDelay] = useState(delay)
  useEffect(() => {
    const timer = setTimeout(() => setDebounced(() => value), fixedDelay)
    return () => clearTimeout(timer)
  }, [value, fixedDelay])
  return [value, debounced, setValue] as const
}

/**
 * Runs `work` with a loader that doesn't flicker: it only appears after a delay, and then stays for a minimum time. `done` receives the
 * result that `work` has passed to `finish`.
 */
export function useLoadingTimer({ minimumFlash = 700, maximumDelay = 300 } = {}) {
  const delayTimer = useTimeout(maximumDelay, true, false)
  const showTimer = useTimeout(minimumFlash, true, false)
  return useCallback(
    <Result>(
      work: (finish: (result: Result) => void) => void,
      show: () => void,
      done: (result: Result) => void,
      flash = minimumFlash,
      delay = maximumDelay,
    ) => {
      delayTimer.start(() => {
        show()
        showTimer.start(undefined, flash)
      }, delay)
      work((result) => {
        delayTimer.cancel()
        if (showTimer.isRunning()) showTimer.start(() => done(result), flash)
        else done(result)
      })
    },
    [delayTimer, showTimer, minimumFlash, maximumDelay],
  )
}

/** Calls back when the browser is idle, after five seconds at the latest. Returns a function that cancels it. */
export function whenIdle(callback: () => void) {
  const request = globalThis.requestIdleCallback?.(callback, { timeout: 5000 })
  if (request) return () => globalThis.cancelIdleCallback?.(request)
  // Safari has no `requestIdleCallback`.
  const timer = setTimeout(callback, 2000)
  return () => clearTimeout(timer)
}

/** The page counts as loaded when no resource has arrived for this long, in ms. */
const LOAD_SETTLE_TIME = 4000

/**
 * Calls back when the page has loaded everything it shows, however slow the connection, and the browser is idle. Returns a function that
 * cancels it.
 */
export function whenPageLoaded(callback: () => void) {
  let cancel = () => {}
  function wait() {
    cancel()
    const timer = setTimeout(() => {
      resourceObserver.disconnect()
      cancel = whenIdle(callback)
    }, LOAD_SETTLE_TIME)
    cancel = () => clearTimeout(timer)
  }
  const resourceObserver = new PerformanceObserver(wait)
  resourceObserver.observe({ type: 'resource' })
  wait()
  return () => {
    resourceObserver.disconnect()
    cancel()
  }
}

/** Whether the browser has been idle since the component mounted. Content that isn't visible yet can wait for it. */
export function useHasBeenIdle() {
  const [hasBeenIdle, setHasBeenIdle] = useState(false)
  useEffect(() => whenIdle(() => setHasBeenIdle(true)), [])
  return hasBeenIdle
}
