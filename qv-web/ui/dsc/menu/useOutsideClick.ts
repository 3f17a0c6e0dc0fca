import { type RefObject, useEffect, useEffectEvent } from 'react'

/**
 * For popups: calls `onPress` on a press outside the given elements and those that match `except`. Escape also calls `onPress` and focuses
 * the button that has opened the popup, if that button is inside one of the given elements.
 */
export function useOutsideClick(inside: RefObject<HTMLElement | null>[], onPress: () => void, except?: string) {
  const press = useEffectEvent(({ target }: PointerEvent) => {
    const isInside = inside.some(({ current }) => current?.contains(target as Node)) || (except && (target as Element).closest(except))
    if (!isInside) onPress()
  })
  const pressKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented) return
    const opener = inside.map(({ current }) => current?.querySelector<HTMLElement>('[aria-expanded=true]')).find(Boolean)
    if (!opener) return
    event.preventDefault()
    onPress()
    opener.focus()
  })
  useEffect(() => {
    document.addEventListener('pointerdown', press, true)
    document.addEventListener('keydown', pressKey)
    return () => {
      document.removeEventListener('pointerdown', press, true)
      document.removeEventListener('keydown', pressKey)
    }
  }, [])
}
