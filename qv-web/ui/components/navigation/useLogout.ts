import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { endLogin } from 'qv-core/client/login'
import { getSessionToken, removeSessionToken, renewLogin } from 'qv-core/client/sessionToken'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { logger } from 'qv-core/services/logger'
import { pushUtilities } from 'qv-core/services/push/pushUtilities'
import { clearDrafts } from 'qv-core/utilities/outgoingDraft'
import { sleep } from 'qv-core/utilities/timers'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useTranslation } from 'react-i18next'
import { canClaimAccount } from '../account/userKinds'
import { useAction } from '../generic/useAction'
import { clearAnswersOf } from '../quest/survey/useAnswersDraft'

const log = logger('useLogout')

/** How long the menus show their loading bar before they log out, in ms. */
export const LOGOUT_DELAY = 1500

/** The push service and our server may be slow. Logging out waits no longer than this for each of them, in ms. */
const MAX_WAIT = 1500

/** Logs out, removes the user's data from the browser and leaves the page, so that nothing they started there continues. */
export function useLogout(defaultDestination = '/login') {
  const client = useApolloClient()
  const { currentUser, setCurrentUser } = useCurrentUser()
  // The server soon rejects this page's background queries. They must not lead elsewhere before `leave` is called.
  return (leave = (destination: string) => leavePage(() => location.assign(destination))) =>
    renewLogin(async () => {
      await Promise.race([pushUtilities.revokeCurrentToken(), sleep(MAX_WAIT)])
      try {
        await Promise.race([endLogin(getSessionToken() ?? ''), sleep(MAX_WAIT)])
      } catch (error) {
        log.error(error)
      }
      try {
        removeSessionToken()
        await client.clearStore()
      } catch (error) {
        log.error(error)
      }
      pushUtilities.clearBadge().catch((error) => log.error(error))
      setCurrentUser(null)
      clearDrafts()
      if (currentUser) clearAnswersOf(currentUser._id)
      leave(getBrandedConfig().logout_redirect ?? defaultDestination)
    })
}

/** For buttons with which people log out. Guests who only gave a name are asked first, because they can't log in again. */
export function useLogoutAction(delay = 0, leave?: () => void) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const logOut = useLogout()
  return useAction(() => sleep(delay).then(() => logOut(leave)), {
    confirm: canClaimAccount(currentUser)
      ? t(
          'common:guest_logout',
          "Log out and lose your account?\n\nYou only gave your name, so you can't log in again. To keep your conversations and groups, claim your account first.",
        )
      : undefined,
    confirmLabel: t('common:log_out', 'Log out'),
    isDestructive: true,
  })
}
