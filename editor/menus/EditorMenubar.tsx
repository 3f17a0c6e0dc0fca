import { nodeIsActive } from '../document/queries'
import { MenubarItemRow } from './MenubarItemRow'
import { type MenubarItemProps, menubarItems } from './menubarItems'

type EditorMenubarProps = Pick<MenubarItemProps, 'view' | 'commands' | 'upload'> & { menuType?: string }

/** Formatting buttons for the selection, sticky above long texts. In code blocks it is hidden but keeps its space. */
export function EditorMenubar({ view, commands, upload, menuType }: EditorMenubarProps) {
  const isInCode = nodeIsActive(view.state.schema.nodes.code_block)(view.state)
  const items = menubarItems(view.state, menuType)
  return (
    <div className={isInCode ? 'editor-menu-button-container is-away' : 'editor-menu-button-container'}>
      <MenubarItemRow items={items} view={view} commands={commands} upload={upload} dictionary={upload.dictionary} />
    </div>
  )
}
