import { type KeyboardEvent, useEffect, useRef, useState } from 'react'

interface Field {
  text: string
  /** What a fresh editor begins with. A new key makes one. */
  defaultValue: string
  editorKey: number
}

const refill = ({ editorKey }: Field, text: string): Field => ({ text, defaultValue: text, editorKey: editorKey + 1 })

/** Enter alone begins a new line. */
export const isSendKey = ({ key, ctrlKey, metaKey }: KeyboardEvent) => key === 'Enter' && (ctrlKey || metaKey)

/** Texts below each other, without the empty ones. */
export const joinTexts = (...texts: (string | undefined)[]) => texts.filter((text) => text?.trim()).join('\n\n')

interface OutgoingOptions {
  canBeEmpty?: boolean
  /** Takes what could not be sent when its field is gone. */
  returnTo?(text: string): void
}

/**
 * The text of a field that sends something. The field is empty as soon as it is sent, and the text waits in line, so that
 * each arrives by itself and in its order. When one fails, it and those behind it come back, before whatever was typed
 * meanwhile. `field` belongs to the editor.
 */
export function useOutgoingText(
  send: (text: string) => Promise<unknown>,
  initialText = '',
  { canBeEmpty = false, returnTo }: OutgoingOptions = {},
) {
  const [{ text, ...field }, setField] = useState<Field>({ text: initialText, defaultValue: initialText, editorKey: 0 })
  const line = useRef<{ text: string; send: typeof send }[]>([])
  const [waiting, setWaiting] = useState<string[]>([])
  const [error, setError] = useState<Error>()
  const isLeft = useIsLeft()
  const isEmpty = !text.trim()

  const giveBack = (returned: string) => setField((present) => refill(present, joinTexts(returned, present.text)))
  const showLine = () => setWaiting(line.current.map((entry) => entry.text))

  async function submit() {
    if (isEmpty && !canBeEmpty) return
    setField((present) => refill(present, ''))
    setError(undefined)
    line.current.push({ text, send })
    showLine()
    if (line.current.length > 1) return
    try {
      for (let next = line.current[0]; next; next = line.current[0]) {
        await next.send(next.text)
        line.current.shift()
        showLine()
      }
    } catch (error) {
      const returned = joinTexts(...line.current.splice(0).map((entry) => entry.text))
      if (returnTo && isLeft.current) returnTo(returned)
      else giveBack(returned)
      showLine()
      setError(error as Error)
    }
  }

  const onChange = (getMarkdown: () => string) => setField((present) => ({ ...present, text: getMarkdown() }))
  return { text, isEmpty, field: { ...field, onChange }, submit, giveBack, waiting, isSending: waiting.length > 0, error }
}

/** Whether a field is gone, when something that began in it ends. */
export function useIsLeft() {
  const isLeft = useRef(false)
  useEffect(() => {
    isLeft.current = false
    return () => {
      isLeft.current = true
    }
  }, [])
  return isLeft
}
