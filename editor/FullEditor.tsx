import { EditorFrame, editorOptions, type MarkdownEditorProps } from './MarkdownEditor'
import { EditorMenubar } from './menus/EditorMenubar'
import { InsertLinkBar } from './menus/InsertLinkBar'
import { type LinkOptions, SelectedLinkPanel } from './menus/SelectedLinkPanel'
import { useMarkdownEditor } from './useMarkdownEditor'

export type FullEditorProps = MarkdownEditorProps &
  LinkOptions & {
    /** "full" adds images to the menu bar. */
    menuType?: string
  }

/** The editor for posts and long texts, with its menus. */
export function FullEditor(props: FullEditorProps) {
  const editor = useMarkdownEditor({ ...editorOptions(props), hasToolbars: true })
  const { view, commands } = editor.editor.current
  const { dictionary } = editor
  const { menuType, onCreateLink, onSearchLink, onShowToast, uploadImage, onImageUploadStart, onImageUploadStop } = props
  const linkOptions = { onCreateLink, onSearchLink, onShowToast }
  const upload = { uploadImage, onImageUploadStart, onImageUploadStop, onShowToast, dictionary }
  const menus = view && (
    <>
      <EditorMenubar view={view} commands={commands} upload={upload} menuType={menuType} />
      <SelectedLinkPanel {...linkOptions} view={view} dictionary={dictionary} />
      {editor.linkMenuOpen && (
        <InsertLinkBar {...linkOptions} view={view} dictionary={dictionary} onClose={() => editor.setLinkMenuOpen(false)} />
      )}
    </>
  )
  return <EditorFrame {...props} editor={editor} menus={menus} />
}
