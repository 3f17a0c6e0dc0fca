import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { CheckmarkIcon, CloseIcon } from '../../dsc/icons'
import { FailureNote } from '../generic/FailureNote'
import './EditScreenHeader.css'

export interface EditScreenHeaderProps {
  handleClose(): void
  /** Without it there is no save button. */
  handleSubmit?(): void
  disableSubmit?: boolean
  isSaving?: boolean
  /** Why the last save failed. */
  error?: string
  children?: ReactNode
}

export function EditScreenHeader({ handleClose, handleSubmit, disableSubmit, isSaving, error, children }: EditScreenHeaderProps) {
  const { t } = useTranslation()
  return (
    <header className="edit-screen-header">
      <div>
        {children}
        {handleSubmit && (
          <IconButton label="Save" variant="primary" disabled={disableSubmit} loading={isSaving} onClick={handleSubmit}>
            <CheckmarkIcon />
          </IconButton>
        )}
        <IconButton label={t('common:close', 'Close')} onClick={handleClose}>
          <CloseIcon />
        </IconButton>
      </div>
      {error && !isSaving && <FailureNote>{error}</FailureNote>}
    </header>
  )
}
