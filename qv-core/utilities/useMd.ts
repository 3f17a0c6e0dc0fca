import { createContext, useContext } from 'react'

/** What `MarkdownProvider` shares with every screen below it. */
export interface MarkdownRenderer {
  render(text: string): string
  /** What a text says, without its signs, on one line. */
  toPlainText(text: string | null | undefined): string
}

export const MarkdownContext = createContext<MarkdownRenderer | undefined>(undefined)

export function useMd(): MarkdownRenderer {
  const renderer = useContext(MarkdownContext)
  if (!renderer) throw new Error('useMd must be used inside a MarkdownProvider')
  return renderer
}
