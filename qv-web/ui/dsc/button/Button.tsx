import type { ButtonHTMLAttributes, MouseEvent, ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'
import './Button.css'

export interface ButtonLook {
  /** Use one primary button per screen, and "danger" for what can't be undone. */
  variant?: 'primary' | 'secondary' | 'quiet' | 'danger' | 'on-picture'
  size?: 'normal' | 'small'
  icon?: ReactNode
}

export interface ButtonProps extends ButtonLook, ButtonHTMLAttributes<HTMLButtonElement> {
  /** Shows that the action is running and ignores further clicks. The button keeps its width. */
  loading?: boolean
}

const buttonClass = ({ variant = 'primary', size = 'normal' }: ButtonLook, className = '') =>
  `button button-${variant} button-${size} ${className}`.trimEnd()

function ignore(event: MouseEvent) {
  event.preventDefault()
  event.stopPropagation()
}

export function Button({ variant, size, icon, loading = false, className, disabled, onClick, children, ...props }: ButtonProps) {
  return (
    <button
      type="button"
      {...props}
      className={buttonClass({ variant, size }, className)}
      // Stay enabled while loading, because a disabled button loses the focus.
      disabled={disabled && !loading}
      aria-disabled={loading || undefined}
      aria-busy={loading || undefined}
      onClick={loading ? ignore : onClick}
    >
      {icon}
      {children}
    </button>
  )
}

export function ButtonLink({ variant, size, icon, className, children, ...props }: ButtonLook & LinkProps) {
  return (
    <Link {...props} className={buttonClass({ variant, size }, className)}>
      {icon}
      {children}
    </Link>
  )
}
