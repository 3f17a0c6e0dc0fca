import { sleep } from 'qv-core/utilities/timers'

/** Waits before the next try, but no longer than until the computer is online again or somebody looks at the page. */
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
