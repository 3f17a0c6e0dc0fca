import { type RefObject, useEffect, useEffectEvent } from 'react'

/** Tells when something outside all these elements is pressed. */
export function useOutsidePress(inside: RefObject<HTMLElement | null>[], onPress: () => void) {
  const press = useEffectEvent((event: PointerEvent) => {
    if (!inside.some(({ current }) => current?.contains(event.target as Node))) onPress()
  })
  useEffect(() => {
    document.addEventListener('pointerdown', press, true)
    return () => document.removeEventListener('pointerdown', press, true)
  }, [])
}
