import type { ReactNode } from 'react'
import { Button } from '../button/Button'
import './CenterModalHeaderFooter.css'

interface CenterModalHeaderFooterProps {
  title: string
  subtitle?: ReactNode
  buttonText?: string
  /** Called by the button in the footer. Without `onClick` there is no footer. */
  onClick?: () => void
  buttonDisabled?: boolean
  className?: string
  children: ReactNode
}

/** Modal content with a title fixed at the top and a button fixed at the bottom. */
export function CenterModalHeaderFooter(props: CenterModalHeaderFooterProps) {
  const { title, subtitle, buttonText, onClick, buttonDisabled = false, className = '', children } = props
  return (
    <article data-form className={`center-modal-header-footer ${className}`.trimEnd()}>
      <header>
        <h3>{title}</h3>
        {subtitle && <p>{subtitle}</p>}
      </header>
      <section>{children}</section>
      {onClick && (
        <footer>
          <Button onClick={onClick} disabled={buttonDisabled}>
            {buttonText}
          </Button>
        </footer>
      )}
    </article>
  )
}
