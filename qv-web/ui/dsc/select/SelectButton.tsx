import type { ReactNode } from 'react'
import { ChevronDownIcon } from '../icons'
import { MobileQuickSelectMenu } from '../menu/MobileQuickSelectMenu'
import type { MenuItem } from '../menu/menuItem'
import { useModal } from '../overlay/useModal'
import './SelectButton.css'

interface SelectButtonProps {
  title?: string
  label?: ReactNode
  prompt: string
  /** Called when the list opens. */
  getItems(): MenuItem[]
}

/** A button that shows the selected value and opens the options in a modal. */
export function SelectButton({ title, label, prompt, getItems }: SelectButtonProps) {
  const { newModal } = useModal()
  const open = () =>
    newModal(
      <>
        <h3 className="select-list-title">{title || prompt}</h3>
        <MobileQuickSelectMenu menuList={getItems()} />
      </>,
      { className: 'no-min-height', widen: true, addShadow: true },
    )
  return (
    <>
      {title && <p className="field-label">{title}</p>}
      <button
        type="button"
        className="main-button select-button"
        aria-haspopup="dialog"
        aria-label={title && `${title}: ${label || prompt}`}
        onClick={open}
      >
        <span className={label ? undefined : 'select-button-prompt'}>{label || prompt}</span>
        <ChevronDownIcon className="caret" />
      </button>
    </>
  )
}
