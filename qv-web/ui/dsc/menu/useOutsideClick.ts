import { type RefObject, useEffect, useEffectEvent } from 'react'

/**
 * For popups: calls `onPress` on Escape, and on a press outside the given elements and those that match `except`. Escape also returns the
 * focus to the button that has opened the popup.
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
