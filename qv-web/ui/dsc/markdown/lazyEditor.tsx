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
  /** A new key makes a fresh editor with the default text. */
  editorKey?: string | number
}

const RETRY_DELAY = 3000

let editors: Editors | undefined

/** The editor is the heaviest piece of the client. It comes when somebody nears a place to write, or at last when he is there. */
async function loadEditor() {
  editors = await import('editor/index')
}

/** For what leads to a place to write. A failure shows there. */
export function preloadEditor() {
  loadEditor().catch(() => {})
}

function lazyEditor(pick: (editors: Editors) => ComponentType<EditorProps>) {
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each editor, when this module loads.
  return function LazyEditor(props: EditorProps) {
    const [begun, setBegun] = useState<EditorStart | undefined>(editors && {})
    const { showToast } = use(ToastContext)
    // The host's own may follow what is typed.
    const [defaultValue] = useState(props.defaultValue)
    if (!editors || !begun) return <FallbackField {...props} defaultValue={defaultValue} onEditor={setBegun} />
    const Editor = pick(editors)
    return <Editor onShowToast={(message) => showToast(message, null, 4000)} {...props} {...begun} defaultValue={defaultValue} />
  }
}

export const FullEditor = lazyEditor((module) => module.default)
export const MinimalEditor = lazyEditor((module) => module.MinimalEditor)

type FallbackFieldProps = EditorProps & { onEditor(begun: EditorStart): void }

/** Shows the text and takes what is typed while the editor is on its way. It can be sent already. */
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

  // The editor that takes its place has the focus as well. Below a long text the field would scroll that away.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the focus moves once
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
      // A word that an input method is putting together would be torn.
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
