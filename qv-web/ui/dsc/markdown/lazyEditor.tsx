import { messageToMarkdown, plainTextToMarkdown } from 'editor/document/serializing/esc'
import type { FullEditorProps } from 'editor/index'
import { type ComponentType, use, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { ToastContext } from '../toast/ToastProvider'
import { MarkdownText } from './MarkdownText'
import './lazyEditor.css'

type Editors = typeof import('editor/index')
type EditorProps = FullEditorProps & { minimal?: boolean }
type InitialState = Pick<FullEditorProps, 'earlyText' | 'autoFocus'>

export type EditorWrapperProps = Pick<
  FullEditorProps,
  'className' | 'onChange' | 'onPictures' | 'placeholder' | 'defaultValue' | 'isMessage'
> & {
  /** A new key creates a new editor with the default text. */
  editorKey?: string | number
}

const RETRY_DELAY = 3000

let editors: Editors | undefined

/**
 * The editor is the largest part of the client, so it is only loaded when the first field that uses it appears, or shortly before by
 * `preloadEditor`.
 */
async function loadEditor() {
  editors = await import('editor/index')
}

/** Call this where the user may be about to write. If it fails, the field loads the editor again. */
export function preloadEditor() {
  loadEditor().catch(() => {})
}

function lazyEditor(getEditor: (editors: Editors) => ComponentType<EditorProps>) {
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each editor, when this module loads.
  return function LazyEditor(props: EditorProps) {
    const [initialState, setInitialState] = useState<InitialState | undefined>(editors && {})
    const { showToast } = use(ToastContext)
    // Keep the initial value: the caller may pass the current text as `defaultValue`.
    const [defaultValue] = useState(props.defaultValue)
    if (!editors || !initialState) return <FallbackField {...props} defaultValue={defaultValue} onEditor={setInitialState} />
    const Editor = getEditor(editors)
    return <Editor onShowToast={(message) => showToast(message, null, 4000)} {...props} {...initialState} defaultValue={defaultValue} />
  }
}

export const FullEditor = lazyEditor((module) => module.default)
export const MinimalEditor = lazyEditor((module) => module.MinimalEditor)

type FallbackFieldProps = EditorProps & { onEditor(initialState: InitialState): void }

/** Shows the text and accepts input while the editor is loading. The text can already be sent. */
function FallbackField({
  className = '',
  placeholder,
  defaultValue,
  readOnly,
  autoFocus,
  minimal,
  isMessage,
  onChange,
  onEditor,
}: FallbackFieldProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  const isComposing = useRef(false)
  const toMarkdown = isMessage ? messageToMarkdown : plainTextToMarkdown

  // The focus passes on to the editor that replaces this field. Don't scroll: a long text above the field would disappear.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the focus moves only once
  useLayoutEffect(() => {
    if (autoFocus) field.current?.focus({ preventScroll: true })
  }, [])

  const replaceWithEditor = useEffectEvent(() => {
    const { current } = field
    // Render at once: letters typed into this field after its text was read would be lost.
    flushSync(() => onEditor(current ? { earlyText: current.value, autoFocus: current === document.activeElement } : {}))
  })
  useEffect(() => {
    let isUnmounted = false
    async function waitForEditor() {
      await loadEditor().catch(() => {})
      if (isUnmounted) return
      if (!editors) setTimeout(waitForEditor, RETRY_DELAY)
      // Wait, or a word that is still being composed with an input method would be lost.
      else if (isComposing.current) field.current?.addEventListener('compositionend', () => setTimeout(waitForEditor), { once: true })
      else replaceWithEditor()
    }
    waitForEditor()
    return () => {
      isUnmounted = true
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
          onChange={({ target }) => onChange?.(() => [defaultValue, toMarkdown(target.value)].filter(Boolean).join('\n\n'))}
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
