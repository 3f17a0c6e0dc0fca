import { plainTextToMarkdown } from 'editor/document/serializing/esc'
import type { FullEditorProps } from 'editor/index'
import { type ComponentType, use, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { ToastContext } from '../toast/ToastProvider'
import { MarkdownText } from './MarkdownText'
import './lazyEditor.css'

type Editors = typeof import('editor/index')
type EditorProps = FullEditorProps & { minimal?: boolean }
type EditorStart = Pick<FullEditorProps, 'earlyText' | 'autoFocus'>

export type EditorWrapperProps = Pick<FullEditorProps, 'className' | 'onChange' | 'onPictures' | 'placeholder' | 'defaultValue'> & {
  /** A new key creates a new editor with the default text. */
  editorKey?: string | number
}

const RETRY_DELAY = 3000

let editors: Editors | undefined

/**
 * The editor is the largest part of the client. It is loaded when the user gets close to a text field, or at the latest when they reach it.
 */
async function loadEditor() {
  editors = await import('editor/index')
}

/** Call this where the user may be about to write. Errors are reported by the editor itself. */
export function preloadEditor() {
  loadEditor().catch(() => {})
}

function lazyEditor(pick: (editors: Editors) => ComponentType<EditorProps>) {
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each editor, when this module loads.
  return function LazyEditor(props: EditorProps) {
    const [begun, setBegun] = useState<EditorStart | undefined>(editors && {})
    const { showToast } = use(ToastContext)
    // Keep the first one, as the caller's may change with the typed text.
    const [defaultValue] = useState(props.defaultValue)
    if (!editors || !begun) return <FallbackField {...props} defaultValue={defaultValue} onEditor={setBegun} />
    const Editor = pick(editors)
    return <Editor onShowToast={(message) => showToast(message, null, 4000)} {...props} {...begun} defaultValue={defaultValue} />
  }
}

export const FullEditor = lazyEditor((module) => module.default)
export const MinimalEditor = lazyEditor((module) => module.MinimalEditor)

type FallbackFieldProps = EditorProps & { onEditor(begun: EditorStart): void }

/** Shows the text and accepts input while the editor is loading. The text can already be sent. */
function FallbackField({
  className = '',
  placeholder,
  defaultValue,
  readOnly,
  autoFocus,
  minimal,
  onChange,
  onEditor,
}: FallbackFieldProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  const isComposing = useRef(false)

  // The editor that replaces this field gets the focus too. Scrolling to a field below a long text would hide that text.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the focus moves only once
  useLayoutEffect(() => {
    if (autoFocus) field.current?.focus({ preventScroll: true })
  }, [])

  const handOver = useEffectEvent(() => {
    const { current } = field
    onEditor(current ? { earlyText: current.value, autoFocus: current === document.activeElement } : {})
  })
  useEffect(() => {
    let isLeft = false
    async function wait() {
      await loadEditor().catch(() => {})
      if (isLeft) return
      if (!editors) setTimeout(wait, RETRY_DELAY)
      // Wait until the input method has finished its word, which would be lost otherwise.
      else if (isComposing.current) field.current?.addEventListener('compositionend', () => setTimeout(wait), { once: true })
      else handOver()
    }
    wait()
    return () => {
      isLeft = true
    }
  }, [])

  return (
    <div className={`editor-waiting ${readOnly || minimal ? '' : 'editor-waiting-for-bar'} ${className}`}>
      {defaultValue && <MarkdownText text={defaultValue} />}
      {!readOnly && (
        <textarea
          ref={field}
          rows={1}
          dir="auto"
          placeholder={defaultValue ? undefined : placeholder}
          aria-label={placeholder}
          onChange={({ target }) => onChange?.(() => [defaultValue, plainTextToMarkdown(target.value)].filter(Boolean).join('\n\n'))}
          onCompositionStart={() => {
            isComposing.current = true
          }}
          onCompositionEnd={() => {
            isComposing.current = false
          }}
        />
      )}
    </div>
  )
}
