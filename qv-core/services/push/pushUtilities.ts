import type { ApolloClient } from '@apollo/client'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import * as badge from './badge'
import { deleteBrowserPushToken, syncDesktopPushToken } from './browserPush'
import { addNativeListeners, deleteNativePushToken, type Navigate, syncPushToken } from './nativePush'
import { pushLog } from './pushLog'

/** Push notifications on phones and in browsers. In a browser, they need a Firebase project; without one, these functions do nothing. */
export const pushUtilities = {
  ...badge,
  syncPushToken,
  syncDesktopPushToken,
  /** Call this after a login. */
  syncPushTokens: (client: ApolloClient) => (isNativePlatform() ? syncPushToken() : syncDesktopPushToken(client)),

  async addBackgroundPushNotificationListeners(navigate: Navigate, client: ApolloClient, sync = false) {
    await addNativeListeners(navigate, client)
    if (sync) await pushUtilities.syncPushTokens(client)
  },

  /** Call this on logout, so that the next user of the device doesn't receive these notifications. */
  async revokeCurrentToken() {
    try {
      await (isNativePlatform() ? deleteNativePushToken() : deleteBrowserPushToken())
      pushLog.info('Token revoked successfully')
    } catch (error) {
      pushLog.error('Revoking the push token failed', error)
    }
  },
}
