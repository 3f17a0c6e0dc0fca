import { useConfirmBeforeUnload } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useEffect, useEffectEvent } from 'react'
import { useConfirmBeforeClosing } from '../../dsc/overlay/useCloseGuard'

/** Rendered while a survey has unsaved answers: informs the parent, and makes the browser ask before the page is left. */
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
