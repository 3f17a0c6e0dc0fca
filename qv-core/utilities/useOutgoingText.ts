import { type KeyboardEvent, useState } from 'react'

interface Field {
  text: string
  /** What a fresh editor begins with. A new key makes one. */
  defaultValue: string
  editorKey: number
}

const refill = ({ editorKey }: Field, text: string): Field => ({ text, defaultValue: text, editorKey: editorKey + 1 })

/** Enter alone begins a new line. */
export const isSendKey = ({ key, ctrlKey, metaKey }: KeyboardEvent) => key === 'Enter' && (ctrlKey || metaKey)

/**
 * The text of a field that sends something. The field is empty as soon as it is sent; when that fails the text comes
 * back, before whatever was typed meanwhile. `field` belongs to the editor. One text is on its way at a time, so that
 * they arrive in their order.
 */
export function useOutgoingText(send: (text: string) => Promise<unknown>, initialText = '', { canBeEmpty = false } = {}) {
  const [{ text, ...field }, setField] = useState<Field>({ text: initialText, defaultValue: initialText, editorKey: 0 })
  const [sending, setSending] = useState<{ isSending: boolean; error?: Error }>({ isSending: false })
  const isEmpty = !text.trim()

  const giveBack = (returned: string) =>
    setField((present) => refill(present, [returned, present.text].filter((part) => part.trim()).join('\n\n')))

  async function submit() {
    if (sending.isSending || (isEmpty && !canBeEmpty)) return
    setField((present) => refill(present, ''))
    setSending({ isSending: true })
    try {
      await send(text)
      setSending({ isSending: false })
    } catch (error) {
      giveBack(text)
      setSending({ isSending: false, error: error as Error })
    }
  }

  const onChange = (getMarkdown: () => string) => setField((present) => ({ ...present, text: getMarkdown() }))
  return { text, isEmpty, field: { ...field, onChange }, submit, giveBack, ...sending }
}
