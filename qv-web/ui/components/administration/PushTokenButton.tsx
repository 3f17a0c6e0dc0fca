import { useApolloClient } from '@apollo/client/react'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { pushUtilities } from 'qv-core/services/push/pushUtilities'
import { use } from 'react'
import { Button } from '../../dsc/button/Button'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useAction } from '../generic/useAction'

/** Registers this device's push token again. */
export function PushTokenButton() {
  const client = useApolloClient()
  const { showToast } = use(ToastContext)
  const [sync, { isRunning }] = useAction(async () => {
    if (isNativePlatform()) await pushUtilities.syncPushToken()
    // The browser may first ask the user for permission.
    else pushUtilities.syncDesktopPushToken(client)
    showToast(isNativePlatform() ? 'Synced Successfully.' : 'Sync Attempted', null, 6000)
  })
  return (
    <Button variant="quiet" loading={isRunning} onClick={sync}>
      Sync Push Token [BETA]
    </Button>
  )
}
