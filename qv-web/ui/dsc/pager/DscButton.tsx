import type { ReactNode } from 'react'
import './DscButton.css'

interface DscButtonProps {
  onClick?(): void
  className?: string
  disabled?: boolean
  type?: 'icon' | 'small' | 'medium' | 'large'
  /** The button glides under this id when its row changes. */
  flipId?: string
  'aria-label'?: string
  children?: ReactNode
}

/** The large round-ended button of step-by-step forms. */
export function DscButton({ className = '', type = 'icon', flipId, ...props }: DscButtonProps) {
  return <button {...props} type="button" className={`dsc-forms-buttons-button dsc-${type} ${className}`} data-flip-id={flipId} />
}
