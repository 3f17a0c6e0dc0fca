import type { ChangeEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { EditScreenHeader, type EditScreenHeaderProps } from './EditScreenHeader'

interface DarkAdminHeaderProps extends EditScreenHeaderProps {
  /** The record's field that holds the title. */
  inputTarget: string
  inputValue?: string | null
  handleChange(event: ChangeEvent<HTMLInputElement>): void
  disabled?: boolean
}

/** An editor header in which the title can be edited. */
export function DarkAdminHeader({ inputTarget, inputValue, handleChange, disabled, ...header }: DarkAdminHeaderProps) {
  const { t } = useTranslation()
  const placeholder = t('common:imports.qvWeb.ui.components.generic.editScreen.darkAdminHeader.input_placeholder', 'Title')
  return (
    <EditScreenHeader {...header}>
      <input
        id={inputTarget}
        name={inputTarget}
        className="edit-screen-title"
        autoComplete="off"
        maxLength={256}
        placeholder={placeholder}
        aria-label={placeholder}
        value={inputValue ?? ''}
        onChange={handleChange}
        disabled={disabled}
      />
    </EditScreenHeader>
  )
}
