import type { ReactNode } from 'react'
import './AccountNotice.css'

interface AccountNoticeProps {
  isError?: boolean
  /** In place of its own background. */
  color?: string
  children: ReactNode
}

/** What a form has to say as a whole. */
export const AccountNotice = ({ isError = false, color, children }: AccountNoticeProps) => (
  <p role={isError ? 'alert' : 'status'} className={`w-form-fail ${isError ? 'error' : ''}`.trimEnd()} style={{ backgroundColor: color }}>
    {children}
  </p>
)
