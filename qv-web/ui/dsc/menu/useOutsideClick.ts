import { type RefObject, useEffect, useEffectEvent } from 'react'

/**
 * For what a button opens beside itself: tells when something outside all these elements is pressed, and outside whatever
 * fits the selector, or Escape. Escape gives the focus back to the button.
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
