import { logger } from 'qv-core/services/logger'
import { useCallback, useEffect, useMemo, useRef, useState } from 'react'

// Timers that go away with the component that started them.

const log = logger('timers')

export const sleep = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/** One timer at a time: a new start replaces the pending one unless told otherwise. */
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
      const own = setTimeout(() => {
        if (pending.current === own) pending.current = undefined
        callback?.()
      }, delay)
      pending.current = own
    }
    return { start, cancel, isRunning: () => pending.current !== undefined }
  }, [defaultDelay, cancelPrevious, warnOnOverlap])
  useEffect(() => timer.cancel, [timer])
  return timer
}

/** Waits, calls back, and then keeps its promise. */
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

/** The value, the value once it has rested for the delay, and the setter. */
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
 * Runs work behind a loader that doesn't flicker: quick work never shows it, and once shown it stays for a moment.
 * The work is handed the function to call when it has finished.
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

/** Calls back when the browser has nothing more urgent to do, at the latest after some seconds; gives what calls that off. */
export function whenIdle(callback: () => void) {
  const request = globalThis.requestIdleCallback?.(callback, { timeout: 5000 })
  if (request) return () => globalThis.cancelIdleCallback?.(request)
  // Safari doesn't tell when it is quiet.
  const timer = setTimeout(callback, 2000)
  return () => clearTimeout(timer)
}

/** Milliseconds in which nothing has arrived: the page has its pictures. */
const LOAD_SETTLE_TIME = 4000

/** Calls back in a quiet moment after the page has all that it shows, on a slow line too; gives what calls that off. */
export function whenPageLoaded(callback: () => void) {
  let cancel = () => {}
  function wait() {
    cancel()
    const timer = setTimeout(() => {
      arrivals.disconnect()
      cancel = whenIdle(callback)
    }, LOAD_SETTLE_TIME)
    cancel = () => clearTimeout(timer)
  }
  const arrivals = new PerformanceObserver(wait)
  arrivals.observe({ type: 'resource' })
  wait()
  return () => {
    arrivals.disconnect()
    cancel()
  }
}

/** Whether there has been a quiet moment since the component was drawn. What nobody sees yet waits for it. */
export function useHasBeenIdle() {
  const [wasQuiet, setWasQuiet] = useState(false)
  useEffect(() => whenIdle(() => setWasQuiet(true)), [])
  return wasQuiet
}
