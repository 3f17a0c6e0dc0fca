import 'qv-web/ui/dsc/menu/DropdownMenu.css'
import { useFloating } from 'qv-web/ui/dsc/menu/useFloating'
import { useOutsideClick } from 'qv-web/ui/dsc/menu/useOutsideClick'
import { type KeyboardEvent, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { MenubarButton } from './MenubarButton'

type MenubarDropdownProps = {
  label: string
  icon: ReactNode
  isActive?: boolean
  isDisabled?: boolean
  className: string
  children: (close: () => void) => ReactNode
}

const STEPS: Record<string, number> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }

/**
 * A menu bar button that opens more buttons. They receive the focus when it is opened with the keyboard; otherwise the focus stays in the
 * text.
 */
export function MenubarDropdown({ label, icon, isActive, isDisabled, className, children }: MenubarDropdownProps) {
  const [isOpen, setIsOpen] = useState(false)
  const [isByKey, setIsByKey] = useState(false)
  const anchor = useRef<HTMLButtonElement>(null)
  const layer = useRef<HTMLDivElement>(null)
  function close() {
    if (layer.current?.contains(document.activeElement)) anchor.current?.focus()
    setIsOpen(false)
  }
  useFloating({ anchor, layer, isOpen, along: 0, away: 6 })
  useOutsideClick([anchor, layer], close)
  useEffect(() => {
    if (isOpen && isByKey) layer.current?.querySelector('button')?.focus({ preventScroll: true })
  }, [isOpen, isByKey])

  // The focus may still be in the text, where Escape would close the dialog around the editor.
  const pressEscape = useEffectEvent((event: globalThis.KeyboardEvent) => {
    if (event.key !== 'Escape') return
    event.preventDefault()
    event.stopPropagation()
    close()
  })
  useEffect(() => {
    if (!isOpen) return
    document.addEventListener('keydown', pressEscape, { capture: true })
    return () => document.removeEventListener('keydown', pressEscape, { capture: true })
  }, [isOpen])

  function pressKey(event: KeyboardEvent<HTMLElement>) {
    const buttons = [...event.currentTarget.querySelectorAll('button')]
    const step = STEPS[event.key]
    if (event.key === 'Tab') close()
    else if (step) buttons.at((buttons.indexOf(event.target as HTMLButtonElement) + step) % buttons.length)?.focus()
    else return
    event.preventDefault()
  }

  return (
    <>
      <MenubarButton
        ref={anchor}
        label={label}
        isActive={isActive}
        disabled={isDisabled}
        aria-expanded={isOpen}
        className={className}
        onClick={({ detail }) => {
          setIsByKey(detail === 0)
          setIsOpen(!isOpen)
        }}
      >
        {icon}
      </MenubarButton>
      {isOpen &&
        createPortal(
          <div ref={layer} role="group" aria-label={label} className="popper-low editor-menubar-dropdown" onKeyDown={pressKey}>
            {children(close)}
          </div>,
          document.body,
        )}
    </>
  )
}
