import type { ReactNode } from 'react'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import './EditScreenItem.css'

interface EditScreenItemProps {
  title?: string
  /** Markdown; a line end begins a new line. */
  subtitle?: string
  /** The inputs are small and stand beside the words. */
  isShort?: boolean
  children?: ReactNode
}

/** One thing that an editor asks for. */
export const EditScreenItem = ({ title, subtitle, isShort, children }: EditScreenItemProps) => (
  <div role="group" className={`edit-screen-item ${isShort ? 'short' : ''}`.trimEnd()} aria-label={title}>
    {(title || subtitle) && (
      <header>
        {title && <h3>{title}</h3>}
        {subtitle && <MarkdownText text={subtitle} />}
      </header>
    )}
    <div>{children}</div>
  </div>
)

/** The things that belong together, on one white sheet. */
export const EditScreenSheet = ({ children }: { children: ReactNode }) => <div className="edit-screen-sheet">{children}</div>
