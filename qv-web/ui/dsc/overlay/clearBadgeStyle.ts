import type { CSSProperties } from 'react'

/** For the small round menu button on a list row, and its dots. */
export const CLEAR_BADGE_STYLE: CSSProperties = {
  position: 'absolute',
  top: '50%',
  right: 37,
  zIndex: 1,
  width: 16,
  height: 16,
  transform: 'translateY(-50%)',
  background: 'rgb(0 0 0 / 40%)',
}

export const CLEAR_BADGE_ICON_STYLE: CSSProperties = { width: 12, height: 12 }
