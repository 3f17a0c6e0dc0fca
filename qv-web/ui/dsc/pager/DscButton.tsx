import { type ReactNode, useEffect, useState } from 'react'
import './DscButton.css'

/** Children often tap twice. The second tap comes within this time, in ms. */
export const DOUBLE_TAP_DELAY = 400

interface DscButtonProps {
  onClick?(): void
  className?: string
  disabled?: boolean
  type?: 'icon' | 'small' | 'medium' | 'large'
  /** The button with this id glides to its new position when its row changes. */
  flipId?: string
  /**
   * Identifies what the button currently does. When that changes, the second of two quick taps is ignored, as it was meant for the previous
   * step.
   */
  step?: string | number
  'aria-label'?: string
  children?: ReactNode
}

/** The large rounded button of forms with several steps. */
export function DscButton({ className = '', type = 'icon', flipId, step, ...props }: DscButtonProps) {
  const [settledStep, setSettledStep] = useState<typeof step>()
  useEffect(() => {
    const timer = setTimeout(() => setSettledStep(step), DOUBLE_TAP_DELAY)
    return () => clearTimeout(timer)
  }, [step])
  const kind = `dsc-${type} ${settledStep === step ? '' : 'dsc-settling'}`.trimEnd()
  return <button {...props} type="button" className={`dsc-forms-buttons-button ${kind} ${className}`} data-flip-id={flipId} />
}
