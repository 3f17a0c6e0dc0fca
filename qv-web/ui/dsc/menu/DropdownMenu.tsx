import { type CSSProperties, type MouseEvent, memo, type ReactNode, type Ref, useId, useImperativeHandle, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { MoreIcon } from '../icons'
import { ModalType } from '../overlay/modalTypes'
import { useModal } from '../overlay/useModal'
import { isMobileLayout } from '../style/layout'
import './DropdownMenu.css'
import { MenuPopup } from './MenuPopup'
import { MobileQuickSelectMenu } from './MobileQuickSelectMenu'
import type { MenuItem } from './menuItem'

export interface DropdownMenuHandle {
  toggleMenu(): void
}

interface DropdownMenuProps {
  ref?: Ref<DropdownMenuHandle>
  /** If the page has many menus, pass a function, which is only called when the menu opens. */
  menuList?: MenuItem[] | (() => MenuItem[])
  children?: ReactNode
  ariaLabel?: string
  /** By default the button shows three dots. With a class of its own it only shows the children. */
  buttonClass?: string
  /** "nobg" for light dots, any other value for dots on a circle. */
  inverted?: string | boolean
  dotStyle?: CSSProperties
  /** The last chosen action is still running. */
  isBusy?: boolean
  handleButton?(event: MouseEvent): void
  onClickCallback?: (() => void) | null
  disableMobileMenu?: boolean
  noIcons?: boolean
  extraMenuClasses?: string
  /** Replaces the entries. */
  menuBlockOverride?: ReactNode
  menuXOffsetOverride?: number
  menuYOffsetOverride?: number
  dropdownMenuSameWidthAsParent?: boolean
  rootElement?: string
}

const BOTTOM_SHEET = { desktop: ModalType.None, mobile: ModalType.Mobile }

function dotsClass(inverted: DropdownMenuProps['inverted']) {
  if (!inverted) return 'content-button-icon dropdown-dots'
  return inverted === 'nobg' ? 'content-button-icon dropdown-dots inverse-dots' : 'dropdown-bg-circle'
}

/** A button that opens a list of actions: a popup, or a bottom sheet on narrow windows. */
export const DropdownMenu = memo(function DropdownMenu(props: DropdownMenuProps) {
  const { ref, menuList = [], children, ariaLabel, buttonClass, inverted, dotStyle, isBusy, noIcons = false, extraMenuClasses = '' } = props
  const { t } = useTranslation()
  const id = useId()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setIsOpen] = useState(false)
  const { newModal } = useModal(BOTTOM_SHEET)
  const getEntries = () => (typeof menuList === 'function' ? menuList() : menuList)

  function toggleMenu() {
    props.onClickCallback?.()
    if (!isMobileLayout() || props.disableMobileMenu) return setIsOpen(!isOpen)
    newModal(<MobileQuickSelectMenu menuList={getEntries()} showIcons={!noIcons} />, { className: `no-min-height ${extraMenuClasses}` })
  }
  useImperativeHandle(ref, () => ({ toggleMenu }))

  function press(event: MouseEvent) {
    event.stopPropagation()
    event.preventDefault()
    if (isBusy) return
    props.handleButton?.(event)
    toggleMenu()
  }

  return (
    <>
      <button
        ref={button}
        id={id}
        type="button"
        className={buttonClass ?? dotsClass(inverted)}
        aria-label={ariaLabel ?? (children ? undefined : t('common:imports.qvWeb.ui.dsc.menu.DropdownMenu.label', 'Menu'))}
        aria-haspopup={props.menuBlockOverride ? 'dialog' : 'menu'}
        aria-expanded={isOpen}
        aria-busy={isBusy || undefined}
        onClick={press}
      >
        {!buttonClass && <MoreIcon style={dotStyle} />}
        {children}
      </button>
      {isOpen && (
        <MenuPopup
          anchor={button}
          menuList={getEntries()}
          noIcons={noIcons}
          className={extraMenuClasses}
          along={props.menuXOffsetOverride ?? 49}
          // Overlaps the button's edge, but not its icon.
          away={props.menuYOffsetOverride ?? -8}
          sameWidth={props.dropdownMenuSameWidthAsParent}
          rootElement={props.rootElement ?? '#modal-mid-root'}
          onClose={() => setIsOpen(false)}
        >
          {props.menuBlockOverride}
        </MenuPopup>
      )}
    </>
  )
})
