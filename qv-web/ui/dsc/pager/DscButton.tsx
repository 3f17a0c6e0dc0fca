import { type ReactNode, useEffect, useState } from 'react'
import './DscButton.css'

/** Children tap twice; the second tap comes within this time. */
export const DOUBLE_TAP_DELAY = 400

interface DscButtonProps {
  onClick?(): void
  className?: string
  disabled?: boolean
  type?: 'icon' | 'small' | 'medium' | 'large'
  /** The button glides under this id when its row changes. */
  flipId?: string
  /** What it does by now, where one step follows the other in the same place: the second of two quick taps doesn't count for the next one. */
  step?: string | number
  'aria-label'?: string
  children?: ReactNode
}

/** The large round-ended button of step-by-step forms. */
export function DscButton({ className = '', type = 'icon', flipId, step, ...props }: DscButtonProps) {
  const [settled, setSettled] = useState<typeof step>()
  useEffect(() => {
    const timer = setTimeout(() => setSettled(step), DOUBLE_TAP_DELAY)
    return () => clearTimeout(timer)
  }, [step])
  const kind = `dsc-${type} ${settled === step ? '' : 'dsc-settling'}`.trimEnd()
  return <button {...props} type="button" className={`dsc-forms-buttons-button ${kind} ${className}`} data-flip-id={flipId} />
}
