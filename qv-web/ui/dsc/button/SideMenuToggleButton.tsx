import type { CSSProperties } from 'react'
import { ChevronLeftIcon } from '../icons'
import './SideMenuToggleButton.css'

interface SideMenuToggleButtonProps {
  onClick: () => void
  label: string
  className?: string
  /** Sets the colours with the variables `--foreground` and `--background`. */
  style?: CSSProperties
}

/** A tab at the right edge of a side panel that closes it. */
export const SideMenuToggleButton = ({ onClick, label, className = '', style }: SideMenuToggleButtonProps) => (
  <button type="button" aria-label={label} title={label} className={`side-menu-toggle-button ${className}`} style={style} onClick={onClick}>
    <ChevronLeftIcon className="toggle-button-icon" />
  </button>
)
