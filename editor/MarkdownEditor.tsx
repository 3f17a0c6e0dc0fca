import type { CSSProperties, KeyboardEventHandler, ReactNode } from 'react'
import type { Dictionary } from './dictionary'
import type { AnyExtension } from './document/ExtensionManager'
import { NodePortalList } from './document/NodePortals'
import type { MentionParticipant } from './editorTypes'
import { MentionsMenu } from './menus/MentionsMenu'
import './MarkdownEditor.css'
import { themeVariables } from './theme'
import { type MarkdownEditorOptions, useMarkdownEditor } from './useMarkdownEditor'

export type MarkdownEditorProps = Omit<MarkdownEditorOptions, 'dictionaryProp' | 'extensionsProp'> & {
  id?: string
  dictionary?: Partial<Dictionary>
  extensions?: AnyExtension[]
  className?: string
  style?: CSSProperties
  onKeyDown?: KeyboardEventHandler
  participants?: MentionParticipant[]
  /** Whether a search for more people is still running. */
  isSearching?: boolean
  noMobileMention?: boolean
}

type EditorFrameProps = Pick<
  MarkdownEditorProps,
  'id' | 'className' | 'style' | 'onKeyDown' | 'participants' | 'isSearching' | 'noMobileMention' | 'readOnly'
> & {
  editor: ReturnType<typeof useMarkdownEditor>
  /** Shown above the text once the editor has been created. */
  menus?: ReactNode
}

/** The text area and the mentions menu, which all editors share. */
export function EditorFrame({ editor: state, menus, id, className = 'richtext-full', style, onKeyDown, ...props }: EditorFrameProps) {
  const { readOnly, participants, isSearching, noMobileMention } = props
  const { view, commands, portals } = state.editor.current
  const colours = themeVariables(state.getTheme())
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the host handles keys that the text area doesn't
    <div id={id} className={`richtext-editor ${className}`} style={{ ...colours, ...style }} onKeyDown={onKeyDown}>
      {!readOnly && view && (
        <>
          {menus}
          <MentionsMenu
            participants={participants}
            isSearching={isSearching}
            noMobileMention={noMobileMention}
            isActive={state.mentionsMenuOpen}
            isOpen={state.isMentionOpen}
            commands={commands}
            view={view}
            search={state.mentionsMenuSearch}
            onClose={() => state.setMentionsMenuOpen(false)}
            style={colours}
          />
        </>
      )}
      <div ref={state.element} className={readOnly ? 'richtext-editor-container is-read-only' : 'richtext-editor-container'} />
      <NodePortalList portals={portals} />
    </div>
  )
}

/** Converts the component's props to the hook's options, some of which have other names. */
export const editorOptions = ({ dictionary, extensions, ...options }: MarkdownEditorProps): MarkdownEditorOptions => ({
  ...options,
  dictionaryProp: dictionary,
  extensionsProp: extensions,
})

/** The text area without menus. */
export function MarkdownEditor(props: MarkdownEditorProps) {
  const editor = useMarkdownEditor(editorOptions(props))
  return <EditorFrame {...props} editor={editor} />
}
