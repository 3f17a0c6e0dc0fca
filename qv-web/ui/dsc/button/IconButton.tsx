import type { ReactNode } from 'react'
import { Button, type ButtonProps } from './Button.tsx'

interface IconButtonProps extends Omit<ButtonProps, 'icon' | 'aria-label'> {
  /** What the button does, for screen readers and the tooltip. */
  label: string
  children: ReactNode
}

export function IconButton({ label, variant = 'quiet', className = '', children, ...props }: IconButtonProps) {
  return (
    <Button title={label} {...props} aria-label={label} variant={variant} className={`icon-button ${className}`.trimEnd()}>
      {children}
    </Button>
  )
}
