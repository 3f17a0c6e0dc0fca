import { setEditSaver } from 'qv-core/client/editLink'
import { createEditSaver, type ResolveConflicts } from 'qv-core/client/editSaver'
import { useEffect, useEffectEvent } from 'react'
import { CENTERED } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { lazyScreen } from '../generic/lazyScreen'

const ConflictDialog = lazyScreen(() => import('./ConflictDialog'))

/** When others have changed the same paragraph since the form was opened, asks the user which version to keep. */
export function useConflictDialog() {
  const { newModal } = useModal(CENTERED)
  const ask = useEffectEvent<ResolveConflicts>(
    (message, conflicts) =>
      new Promise((resolve) => {
        const dialog = newModal(<ConflictDialog {...{ message, conflicts }} resolve={close} />, {
          hideButton: true,
          widen: true,
          addShadow: true,
          onClose: () => resolve(undefined),
        })
        function close(rejected?: string[]) {
          resolve(rejected)
          dialog.close()
        }
      }),
  )
  useEffect(() => setEditSaver(createEditSaver((...texts) => ask(...texts))), [])
}
