import { useConfirmBeforeUnload } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useEffect, useEffectEvent } from 'react'
import { useConfirmBeforeClosing } from '../../dsc/overlay/useCloseGuard'

/** While mounted, tells the browser and the parent that a survey has unsaved answers. */
export function UnsavedChanges({ onChange }: { onChange(isUnsaved: boolean): void }) {
  const latest = useEffectEvent(onChange)
  useConfirmBeforeUnload(() => true)
  useEffect(() => {
    latest(true)
    return () => latest(false)
  }, [])
  return null
}

/** Asks for confirmation before the surrounding modal or drawer is closed. */
export function ConfirmBeforeClosing() {
  useConfirmBeforeClosing(true)
  return null
}
