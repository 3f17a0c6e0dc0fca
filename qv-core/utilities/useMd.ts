import { createContext, useContext } from 'react'

/** The value that `MarkdownProvider` provides. */
export interface MarkdownRenderer {
  render(text: string): string
  /** The text without its Markdown, on one line. */
  toPlainText(text: string | null | undefined): string
}

export const MarkdownContext = createContext<MarkdownRenderer | undefined>(undefined)

export function useMd(): MarkdownRenderer {
  const renderer = useContext(MarkdownContext)
  if (!renderer) throw new Error('useMd must be used inside a MarkdownProvider')
  return renderer
}
