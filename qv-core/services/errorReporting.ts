type Sentry = typeof import('./sentry')

let reporter: Promise<Sentry> | undefined

/** Reports uncaught errors from here on. Without an address there is nobody to tell. */
export function startErrorReporting(dsn: string | undefined, release: string) {
  if (!dsn) return
  reporter = import('./sentry').then((sentry) => {
    sentry.init({ dsn, release })
    return sentry
  })
  reporter.catch(() => undefined)
}

/** Whose errors these are. */
export const setReportedUser = (id: string) => reporter?.then((sentry) => sentry.setUser({ id })).catch(() => undefined)
