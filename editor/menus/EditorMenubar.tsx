import type { ReactNode } from 'react'
import { nodeIsActive } from '../document/queries'
import { MenubarItemRow } from './MenubarItemRow'
import { type MenubarItemProps, menubarItems } from './menubarItems'
import { type LinkOptions, SelectedLinkPanel } from './SelectedLinkPanel'

type EditorMenubarProps = Pick<MenubarItemProps, 'view' | 'commands' | 'upload'> & LinkOptions & { menuType?: string; children?: ReactNode }

/** What can be done with the selection. In code that is nothing. It stays in sight in a long text, with whatever it asks for. */
export function EditorMenubar({ view, commands, upload, menuType, children, ...linkOptions }: EditorMenubarProps) {
  if (nodeIsActive(view.state.schema.nodes.code_block)(view.state)) return null
  const { dictionary } = upload
  return (
    <div className="editor-menu-button-container">
      <MenubarItemRow items={menubarItems(view.state, menuType)} view={view} commands={commands} upload={upload} dictionary={dictionary} />
      <SelectedLinkPanel view={view} dictionary={dictionary} {...linkOptions} />
      {children}
    </div>
  )
}
