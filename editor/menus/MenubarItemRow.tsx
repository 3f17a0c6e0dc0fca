import type { Dictionary } from '../dictionary'
import { MenubarButton } from './MenubarButton'
import type { MenubarItem, MenubarItemProps } from './menubarItems'

type MenubarItemRowProps = Pick<MenubarItemProps, 'view' | 'commands' | 'upload'> & { items: MenubarItem[]; dictionary: Dictionary }

export function MenubarItemRow({ items, dictionary, ...editor }: MenubarItemRowProps) {
  return (
    <div className="wysiwyg-menu-toolbar" role="toolbar" aria-label="Formatting">
      {items.map(({ name, tooltip, icon: Icon, component: Component, active, attrs, visible = true }, index) => {
        if (!tooltip) return <span key={index} className={`editor-menubar-${name}`} />
        const label = dictionary[tooltip] as string
        if (Component) return <Component key={index} {...editor} label={label} isActive={active} isDisabled={!visible} />
        return (
          <MenubarButton
            key={index}
            label={label}
            isActive={active}
            disabled={!visible}
            className={`${name}-button`}
            onClick={() => editor.commands[name](attrs)}
          >
            {Icon && <Icon />}
          </MenubarButton>
        )
      })}
    </div>
  )
}
