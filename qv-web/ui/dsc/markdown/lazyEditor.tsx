import type { FullEditorProps } from 'editor/index'
import { lazy, type ReactNode, Suspense } from 'react'
import './lazyEditor.css'

// The editor is the heaviest piece of the client; it comes when somebody first writes.
export const FullEditor = lazy(() => import('editor/index'))
export const MinimalEditor = lazy(() => import('editor/index').then((module) => ({ default: module.MinimalEditor })))

export type EditorWrapperProps = Pick<FullEditorProps, 'className' | 'onChange' | 'placeholder' | 'defaultValue'> & {
  /** A new key makes a fresh editor with the default text. */
  editorKey?: string | number
}

type WaitForEditorProps = Pick<EditorWrapperProps, 'className' | 'placeholder'> & { children: ReactNode }

/** Keeps the editor's place while it is on its way. */
export const WaitForEditor = ({ className = '', placeholder, children }: WaitForEditorProps) => (
  <Suspense fallback={<div className={`editor-waiting ${className}`.trimEnd()}>{placeholder}</div>}>{children}</Suspense>
)
