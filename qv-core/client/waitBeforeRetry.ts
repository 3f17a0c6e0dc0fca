import { sleep } from 'qv-core/utilities/timers'

/** Waits before a retry. Ends early when the device goes online or the user returns to the page. */
export async function waitBeforeRetry(milliseconds: number) {
  const listening = new AbortController()
  const { signal } = listening
  const earlyEnd = new Promise<void>((resolve) => {
    window.addEventListener('online', () => resolve(), { signal })
    window.addEventListener('focus', () => resolve(), { signal })
    document.addEventListener('visibilitychange', () => document.visibilityState === 'visible' && resolve(), { signal })
  })
  await Promise.race([sleep(milliseconds), earlyEnd])
  listening.abort()
}
