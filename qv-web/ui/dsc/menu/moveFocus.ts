import type { KeyboardEvent } from 'react'

/** Moves the focus in a list with the arrow keys, Home and End. */
export function moveFocus(event: KeyboardEvent, entries: HTMLElement[]) {
  const current = entries.indexOf(event.target as HTMLElement)
  const isTyping = event.target instanceof HTMLInputElement
  const next = {
    ArrowDown: (current + 1) % entries.length,
    ArrowUp: (Math.max(current, 0) - 1 + entries.length) % entries.length,
    Home: isTyping ? undefined : 0,
    End: isTyping ? undefined : entries.length - 1,
  }[event.key]
  if (next === undefined) return
  event.preventDefault()
  entries[next]?.focus()
}
