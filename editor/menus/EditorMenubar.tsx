import { nodeIsActive } from '../document/queries'
import { MenubarItemRow } from './MenubarItemRow'
import { type MenubarItemProps, menubarItems } from './menubarItems'

type EditorMenubarProps = Pick<MenubarItemProps, 'view' | 'commands' | 'upload'> & { menuType?: string }

/** What can be done with the selection. It stays in sight in a long text. In code that is nothing, and only its place is kept. */
export function EditorMenubar({ view, commands, upload, menuType }: EditorMenubarProps) {
  const isInCode = nodeIsActive(view.state.schema.nodes.code_block)(view.state)
  const items = menubarItems(view.state, menuType)
  return (
    <div className={isInCode ? 'editor-menu-button-container is-away' : 'editor-menu-button-container'}>
      <MenubarItemRow items={items} view={view} commands={commands} upload={upload} dictionary={upload.dictionary} />
    </div>
  )
}
