import { cloneElement, type ReactElement, type ReactNode, useState } from 'react'
import './FadeInOut.css'

interface FadeInOutProps {
  show: boolean
  /** Called when the content has faded out. */
  callback?: () => void
  className?: string
  children: ReactNode
  /** Props for the single child. */
  childrenProps?: Record<string, unknown>
}

export function FadeInOut({ show, callback, className = '', children, childrenProps }: FadeInOutProps) {
  const [isRendered, setIsRendered] = useState(show)
  if (show && !isRendered) setIsRendered(true)
  if (!isRendered) return null

  const leave = () => {
    if (show) return
    setIsRendered(false)
    callback?.()
  }
  return (
    <div className={`${className} ${show ? 'fade-in' : 'fade-out'}`.trimStart()} onAnimationEnd={leave}>
      {childrenProps ? cloneElement(children as ReactElement, childrenProps) : children}
    </div>
  )
}
