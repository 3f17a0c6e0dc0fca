import type { ApolloClient } from '@apollo/client'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import * as badge from './badge'
import { forgetDesktopPushToken, syncDesktopPushToken } from './browserPush'
import { addNativeListeners, forgetNativePushToken, type Navigate, syncPushToken } from './nativePush'
import { pushLog } from './pushLog'

/** Push messages to a phone or a browser. Without a push project everything here does nothing. */
export const pushUtilities = {
  ...badge,
  syncPushToken,
  syncDesktopPushToken,
  /** To be called when somebody has logged in. */
  syncPushTokens: (client: ApolloClient) => (isNativePlatform() ? syncPushToken() : syncDesktopPushToken(client)),

  async addBackgroundPushNotificationListeners(navigate: Navigate, client: ApolloClient, sync = false) {
    await addNativeListeners(navigate, client)
    if (sync) await pushUtilities.syncPushTokens(client)
  },

  /** For a logout: the next person at this device must not get the messages of the last one. */
  async revokeCurrentToken() {
    try {
      await (isNativePlatform() ? forgetNativePushToken() : forgetDesktopPushToken())
      pushLog.info('Token revoked successfully')
    } catch (error) {
      pushLog.error('The token is still valid', error)
    }
  },
}
