import { useConfirmBeforeUnload } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useEffect, useEffectEvent } from 'react'
import { useConfirmBeforeClosing } from '../../dsc/overlay/useCloseGuard'

/** Tells the browser, and what stands around a survey, that something in it isn't saved. */
export function UnsavedChanges({ onChange }: { onChange(isUnsaved: boolean): void }) {
  const latest = useEffectEvent(onChange)
  useConfirmBeforeUnload(() => true)
  useEffect(() => {
    latest(true)
    return () => latest(false)
  }, [])
  return null
}

/** The same for an overlay, and for whatever else can be closed around it. */
export function ConfirmBeforeClosing() {
  useConfirmBeforeClosing(true)
  return null
}
