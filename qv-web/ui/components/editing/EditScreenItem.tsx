import { createContext, type ReactNode, use } from 'react'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import './EditScreenItem.css'

interface EditScreenItemProps {
  title?: string
  /** Markdown; line breaks are kept. */
  subtitle?: string
  /** For small inputs: shown beside the text instead of below it. */
  isShort?: boolean
  children?: ReactNode
}

const TitleContext = createContext<string | undefined>(undefined)

/** The surrounding item's title: the accessible name of inputs without a label. */
export const useItemTitle = () => use(TitleContext)

/** A titled field of an editor. */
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

/** Groups related fields on a white background. */
export const EditScreenSheet = ({ children }: { children: ReactNode }) => <div className="edit-screen-sheet">{children}</div>
