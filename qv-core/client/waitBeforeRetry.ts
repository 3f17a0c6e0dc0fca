import { sleep } from 'qv-core/utilities/timers'

/** Waits before a retry. Ends early when the device goes online or the user returns to the page. */
export async function waitBeforeRetry(milliseconds: number) {
  const over = new AbortController()
  const { signal } = over
  const isWanted = new Promise<void>((resolve) => {
    window.addEventListener('online', () => resolve(), { signal })
    window.addEventListener('focus', () => resolve(), { signal })
    document.addEventListener('visibilitychange', () => document.visibilityState === 'visible' && resolve(), { signal })
  })
  await Promise.race([sleep(milliseconds), isWanted])
  over.abort()
}
