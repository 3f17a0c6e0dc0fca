import { loadHighlighter } from 'editor/loadHighlighter'
import { MarkdownContext, type MarkdownRenderer } from 'qv-core/utilities/useMd'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { openMarkdownLink } from './openMarkdownLink'

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** Provides the renderer of stored texts. It is loaded when the first text is shown; until then texts appear as they were written. */
export function MarkdownProvider({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const isRequested = useRef(false)
  const [renderer, setRenderer] = useState<MarkdownRenderer>({
    toPlainText(text) {
      requestRenderer()
      return text ?? ''
    },
    render(text) {
      requestRenderer()
      const escaped = text.replace(/[&<>"]/g, (sign) => ENTITIES[sign])
      // Names in notifications are bold, which should work before the renderer has loaded.
      const paragraphs = escaped.replace(/\*\*(.+?)\*\*/g, '<strong>$1</strong>').split(/\n{2,}/)
      return `<p>${paragraphs.join('</p><p>')}</p>`
    },
  })

  function requestRenderer() {
    if (isRequested.current) return
    isRequested.current = true
    // After a failure, the next text that is shown loads the renderer again.
    loadRenderer().catch(() => {
      isRequested.current = false
    })
  }

  async function loadRenderer() {
    const { createMarkdownRenderer } = await import('./createMarkdownRenderer')
    const onFirstCode = async () => setRenderer(createMarkdownRenderer({ t, highlighter: await loadHighlighter() }))
    setRenderer(createMarkdownRenderer({ t, onFirstCode }))
  }

  const openLink = useEffectEvent((event: MouseEvent) => openMarkdownLink(event, navigate))
  useEffect(() => {
    document.addEventListener('click', openLink)
    return () => document.removeEventListener('click', openLink)
  }, [])

  return <MarkdownContext value={renderer}>{children}</MarkdownContext>
}
