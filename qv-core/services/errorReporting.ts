type Sentry = typeof import('./sentry')

let reporter: Promise<Sentry> | undefined

/** Starts reporting uncaught errors, if a DSN is configured. */
export function startErrorReporting(dsn: string | undefined, release: string) {
  if (!dsn) return
  reporter = import('./sentry').then((sentry) => {
    sentry.init({ dsn, release })
    return sentry
  })
  reporter.catch(() => undefined)
}

/** Attaches the user id to all further reports. */
export const setReportedUser = (id: string) => reporter?.then((sentry) => sentry.setUser({ id })).catch(() => undefined)
