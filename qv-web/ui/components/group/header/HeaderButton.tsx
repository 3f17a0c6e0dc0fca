import type { ButtonHTMLAttributes, ReactNode } from 'react'
import './HeaderButton.css'

interface HeaderButtonProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  icon?: ReactNode
  /** The page's main action. */
  isMain?: boolean
}

/** A button on a cover. */
export const HeaderButton = ({ icon, isMain = false, className = '', children, ...props }: HeaderButtonProps) => (
  <button type="button" {...props} className={`group-header-button ${isMain ? 'main' : ''} ${className}`.trimEnd()}>
    {icon}
    {children}
  </button>
)
