import type { ReactNode } from 'react'
import { ChevronDownIcon } from '../../dsc/icons'
import './SelectFrame.css'

/** Gives the platform's own select the look of the other fields. */
export const SelectFrame = ({ className = '', children }: { className?: string; children: ReactNode }) => (
  <div className={`select-frame ${className}`.trimEnd()}>
    {children}
    <ChevronDownIcon size={18} className="select-frame-caret" />
  </div>
)
