import type { ReactNode } from 'react'
import './AccountNotice.css'

interface AccountNoticeProps {
  isError?: boolean
  /** Replaces the default background. */
  color?: string
  children: ReactNode
}

/** A message about the whole form. */
export const AccountNotice = ({ isError = false, color, children }: AccountNoticeProps) => (
  <p role={isError ? 'alert' : 'status'} className={`w-form-fail ${isError ? 'error' : ''}`.trimEnd()} style={{ backgroundColor: color }}>
    {children}
  </p>
)
