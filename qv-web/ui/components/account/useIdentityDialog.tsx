import { setIdentityCheck } from 'qv-core/client/identityLink'
import { useEffect, useEffectEvent } from 'react'
import { CENTERED } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { lazyScreen } from '../generic/lazyScreen'

const IdentityDialog = lazyScreen(() => import('./IdentityDialog'))

/** Asks the user to confirm their identity when the server requires it for a change. */
export function useIdentityDialog() {
  const { newModal } = useModal(CENTERED)
  const ask = useEffectEvent(
    (change: string) =>
      new Promise<string | undefined>((resolve) => {
        const dialog = newModal(<IdentityDialog {...{ change, close }} />, {
          hideButton: true,
          addShadow: true,
          onClose: () => resolve(undefined),
        })
        function close(proof?: string) {
          resolve(proof)
          dialog.close()
        }
      }),
  )
  useEffect(() => setIdentityCheck((change) => ask(change)), [])
}
