import { type RefObject, useEffect, useEffectEvent } from 'react'

/** Tells when something outside all these elements is pressed, and outside whatever fits the selector. */
export function useOutsideClick(inside: RefObject<HTMLElement | null>[], onPress: () => void, except?: string) {
  const press = useEffectEvent(({ target }: PointerEvent) => {
    const isInside = inside.some(({ current }) => current?.contains(target as Node)) || (except && (target as Element).closest(except))
    if (!isInside) onPress()
  })
  useEffect(() => {
    document.addEventListener('pointerdown', press, true)
    return () => document.removeEventListener('pointerdown', press, true)
  }, [])
}
