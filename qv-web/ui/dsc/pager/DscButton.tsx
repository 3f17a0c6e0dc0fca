import type { ReactNode } from 'react'
import './DscButton.css'

interface DscButtonProps {
  onClick?(): void
  className?: string
  disabled?: boolean
  type?: 'icon' | 'small' | 'medium' | 'large'
  /** The button with this id glides to its new position when its row changes. */
  flipId?: string
  'aria-label'?: string
  children?: ReactNode
}

/** The large rounded button of forms with several steps. */
export const DscButton = ({ className = '', type = 'icon', flipId, ...props }: DscButtonProps) => (
  <button {...props} type="button" className={`dsc-forms-buttons-button dsc-${type} ${className}`} data-flip-id={flipId} />
)
