import type { ButtonHTMLAttributes, MouseEvent, ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'
import './Button.css'

export interface ButtonLook {
  /** One primary button a screen; "danger" for what can't be undone. */
  variant?: 'primary' | 'secondary' | 'quiet' | 'danger' | 'on-picture'
  size?: 'normal' | 'small'
  icon?: ReactNode
}

export interface ButtonProps extends ButtonLook, ButtonHTMLAttributes<HTMLButtonElement> {
  /** Keeps the button's width, shows that it works, and takes no further click. */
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
      // While it works it keeps the focus, which a disabled button would lose.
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

/** A link that looks like a button. */
export function ButtonLink({ variant, size, icon, className, children, ...props }: ButtonLook & LinkProps) {
  return (
    <Link {...props} className={buttonClass({ variant, size }, className)}>
      {icon}
      {children}
    </Link>
  )
}
