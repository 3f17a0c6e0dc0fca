import { logger } from 'qv-core/services/logger'
import { useEffect, useState } from 'react'
import { migrateLegacyToken } from './login'
import { UrlHelper } from './serverUrl'
import { getSessionToken, setSessionToken } from './sessionToken'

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

  return { token, migratingUser: migration === 'running', migratedUser: migration === 'finished' }
}
