import { useQuestionBeforeUnload } from 'qv-core/utilities/useQuestionBeforeUnload'
import { useEffect, useEffectEvent } from 'react'
import { useQuestionBeforeClosing } from '../../dsc/overlay/useClosing'

/** Tells the browser, and what stands around a survey, that something in it isn't saved. */
export function Unsaved({ tell }: { tell(isUnsaved: boolean): void }) {
  const latest = useEffectEvent(tell)
  useQuestionBeforeUnload(() => true)
  useEffect(() => {
    latest(true)
    return () => latest(false)
  }, [])
  return null
}

/** The same for an overlay, and for whatever else can be closed around it. */
export function AsksBeforeClosing() {
  useQuestionBeforeClosing(true)
  return null
}
