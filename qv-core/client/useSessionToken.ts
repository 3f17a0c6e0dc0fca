import { logger } from 'qv-core/services/logger'
import { whenIdle } from 'qv-core/utilities/timers'
import { useEffect, useState } from 'react'
import { migrateLegacyToken, refreshJwt } from './login'
import { UrlHelper } from './serverUrl'
import { getSessionToken, readSessionToken, setSessionToken } from './sessionToken'

const log = logger('useSessionToken')

/** Exchanges the legacy token and deletes it. Otherwise it would log the user in again after a logout. */
async function migrate(oldToken: string) {
  try {
    const [status, reply] = (await migrateLegacyToken(oldToken)) ?? []
    if (status === 200 && reply?.token) {
      setSessionToken(reply.token)
      localStorage.removeItem(UrlHelper.LOGIN_TOKEN_KEY)
    } else log.error('Error migrating user')
  } catch (error) {
    log.error(error)
  }
}

/** In ms. The server accepts a token for 90 days. */
const RENEWAL_INTERVAL = 7 * 24 * 60 * 60 * 1000

/** Keeps users logged in as long as they come back. Guests and many children have no password with which they could log in again. */
async function renew() {
  const token = getSessionToken()
  if (!token || Date.now() - (readSessionToken(token).issued ?? 0) < RENEWAL_INTERVAL) return
  try {
    const [status, reply] = (await refreshJwt(token)) ?? []
    // The user may have logged out in the meantime.
    if (status === 200 && reply?.token && getSessionToken() === token) setSessionToken(reply.token)
  } catch (error) {
    log.warn('The token could not be renewed', error)
  }
}

/** The session token at start-up. Users logged in with the legacy client stay logged in. */
export function useSessionToken() {
  const [token, setToken] = useState(getSessionToken)
  const [legacyToken] = useState(UrlHelper._storedLoginToken)
  const [migration, setMigration] = useState<'running' | 'finished'>()

  useEffect(() => {
    if (token || !legacyToken) return
    log.info('Migrating a user with a legacy token')
    setMigration('running')
    migrate(legacyToken).then(() => {
      setToken(getSessionToken())
      setMigration('finished')
    })
  }, [token, legacyToken])

  useEffect(() => whenIdle(renew), [])

  return { token, migratingUser: migration === 'running', migratedUser: migration === 'finished' }
}
