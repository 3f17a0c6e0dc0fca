import { EditorFrame, editorOptions, type MarkdownEditorProps } from './MarkdownEditor'
import { InsertLinkBar } from './menus/InsertLinkBar'
import { SelectedLinkPanel } from './menus/SelectedLinkPanel'
import { useMarkdownEditor } from './useMarkdownEditor'

/** The editor for comments and messages. Text is formatted with shortcuts and Markdown; only new links open a panel. */
export function MinimalEditor(props: MarkdownEditorProps & { minimal?: boolean }) {
  const editor = useMarkdownEditor(editorOptions(props))
  const { view } = editor.editor.current
  const { dictionary } = editor
  const menus = view && (
    <>
      <SelectedLinkPanel onlyNew view={view} dictionary={dictionary} />
      {editor.linkMenuOpen && <InsertLinkBar view={view} dictionary={dictionary} onClose={() => editor.setLinkMenuOpen(false)} />}
    </>
  )
  return <EditorFrame {...props} editor={editor} menus={menus} />
}
