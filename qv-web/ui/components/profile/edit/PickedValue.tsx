import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { ChevronDownIcon, CloseIcon } from '../../../dsc/icons'
import { ModalType } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import '../../../dsc/select/SelectButton.css'
import './PickedValue.css'

interface PickedValueProps {
  prompt: string
  /** The selected value as text. */
  text?: string | null
  icon?: ReactNode
  /** Opens in a modal, which it closes after a choice. */
  picker: ReactNode
  onClear(): void
}

/** A value that is chosen in a modal and can be cleared. */
export function PickedValue({ prompt, text, icon, picker, onClear }: PickedValueProps) {
  const { t } = useTranslation()
  const { newModal } = useModal({ mobile: ModalType.Center })
  return (
    <div className="picked-value">
      <button type="button" className="select-button" aria-haspopup="dialog" onClick={() => newModal(picker)}>
        <span className={text ? undefined : 'select-button-prompt'}>{text || prompt}</span>
        {icon}
        <ChevronDownIcon className="caret" />
      </button>
      {text && (
        <IconButton label={t('common:clear', 'Clear')} onClick={onClear}>
          <CloseIcon size={18} />
        </IconButton>
      )}
    </div>
  )
}
