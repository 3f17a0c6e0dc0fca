import { useState } from 'react'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { DropdownMenu } from './DropdownMenu'
import { MobileQuickSelectMenu } from './MobileQuickSelectMenu'
import { MENU_ICON_CLASSES, MenuEntryIcon } from './menuIcons'
import type { MenuItem } from './menuItem'

/** One key per icon. */
const ICON_KEYS = [...new Map(Object.entries(MENU_ICON_CLASSES).map(([key, icon]) => [icon, key])).values()]

function Menus() {
  const [chosen, setChosen] = useState<string | number>('Bookmark')
  const items: MenuItem[] = ['Edit', 'Bookmark', 'Share', 'Move', 'Report', 'Delete'].map((title) => ({
    id: title,
    title,
    selected: title === chosen,
    onClick: setChosen,
  }))
  return (
    <>
      <Specimens title="DropdownMenu: a pop-up on a wide window, a bottom sheet on a narrow one">
        <Specimen name="dots">
          <DropdownMenu ariaLabel="Card" menuList={items} />
        </Specimen>
        <Specimen name="without icons">
          <DropdownMenu ariaLabel="Plain" menuList={items} noIcons />
        </Specimen>
        <Specimen name="with a text">
          <DropdownMenu
            menuList={items}
            buttonClass="button button-secondary button-normal"
            menuXOffsetOverride={0}
            menuYOffsetOverride={6}
          >
            Actions
          </DropdownMenu>
        </Specimen>
        <Specimen name="on pictures">
          <div style={{ padding: 'var(--space-4)', borderRadius: 'var(--corner-card)', background: 'var(--bar)' }}>
            <DropdownMenu ariaLabel="Light" menuList={items} inverted="nobg" />{' '}
            <DropdownMenu ariaLabel="Circle" menuList={items} inverted />
          </div>
        </Specimen>
      </Specimens>
      <Specimens title="Icons by the entry's key">
        {ICON_KEYS.map((key) => (
          <Specimen key={key} name={key}>
            <MenuEntryIcon iconKey={key} />
          </Specimen>
        ))}
      </Specimens>
      <Specimens title="MobileQuickSelectMenu">
        <Specimen wide name="with icons">
          <MobileQuickSelectMenu menuList={items.slice(0, 4)} showIcons />
        </Specimen>
        <Specimen wide name="choices">
          <MobileQuickSelectMenu menuList={items.slice(0, 4)} />
        </Specimen>
      </Specimens>
    </>
  )
}

export default { title: 'Menus', component: Menus } satisfies DesignSection
