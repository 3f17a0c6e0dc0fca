import { useRef } from 'react'
import { DOUBLE_TAP_DELAY } from '../../dsc/pager/DscButton'

/** Ignores the second of two quick taps on the same item, which would undo the first. Children often tap twice. */
export function useDebouncedTap() {
  const last = useRef({ item: undefined as unknown, at: Number.NEGATIVE_INFINITY })
  return (item: unknown, handleTap: () => void) => {
    const now = performance.now()
    const isSecondTap = last.current.item === item && now - last.current.at < DOUBLE_TAP_DELAY
    last.current = { item, at: now }
    if (!isSecondTap) handleTap()
  }
}
