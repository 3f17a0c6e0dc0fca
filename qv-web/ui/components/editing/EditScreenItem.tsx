import { createContext, type ReactNode, use } from 'react'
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

const TitleContext = createContext<string | undefined>(undefined)

/** What an input asks for, to name it where it has no words of its own. */
export const useItemTitle = () => use(TitleContext)

/** One thing that an editor asks for. */
export const EditScreenItem = ({ title, subtitle, isShort, children }: EditScreenItemProps) => (
  <div role="group" className={`edit-screen-item ${isShort ? 'short' : ''}`.trimEnd()} aria-label={title}>
    {(title || subtitle) && (
      <header>
        {title && <h3>{title}</h3>}
        {subtitle && <MarkdownText text={subtitle} />}
      </header>
    )}
    <div>
      <TitleContext value={title}>{children}</TitleContext>
    </div>
  </div>
)

/** The things that belong together, on one white sheet. */
export const EditScreenSheet = ({ children }: { children: ReactNode }) => <div className="edit-screen-sheet">{children}</div>
