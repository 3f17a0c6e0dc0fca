import { useEffect, useEffectEvent } from 'react'

/** Tells what stands around a survey as long as something in it isn't saved. */
export function Unsaved({ tell }: { tell(isUnsaved: boolean): void }) {
  const latest = useEffectEvent(tell)
  useEffect(() => {
    latest(true)
    return () => latest(false)
  }, [])
  return null
}
