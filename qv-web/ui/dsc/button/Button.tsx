import type { ButtonHTMLAttributes, ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'
import './Button.css'

export interface ButtonLook {
  /** One primary button a screen; "danger" for what can't be undone. */
  variant?: 'primary' | 'secondary' | 'quiet' | 'danger'
  size?: 'normal' | 'small'
  icon?: ReactNode
}

export interface ButtonProps extends ButtonLook, ButtonHTMLAttributes<HTMLButtonElement> {
  /** Keeps the button's width, shows that it works, and takes no further click. */
  loading?: boolean
}

const buttonClass = ({ variant = 'primary', size = 'normal' }: ButtonLook, className = '') =>
  `button button-${variant} button-${size} ${className}`.trimEnd()

export function Button({ variant, size, icon, loading = false, className, disabled, children, ...props }: ButtonProps) {
  return (
    <button
      type="button"
      {...props}
      className={buttonClass({ variant, size }, className)}
      disabled={disabled || loading}
      aria-busy={loading || undefined}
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
