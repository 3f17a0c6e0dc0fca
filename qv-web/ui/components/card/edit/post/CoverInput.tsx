import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../../dsc/button/IconButton'
import { PencilIcon } from '../../../../dsc/icons'
import { FileUploader } from '../../../../dsc/upload/FileUploader'
import { useCardValues } from '../../../editing/useCardValues'
import { CoverCard } from '../../bodies/CoverCard'
import './CoverInput.css'

interface CoverInputProps {
  /** Shown while the card has no picture of its own. */
  fallback?: string | null
  children: ReactNode
}

/** Edits the cover picture of a card, with more fields below it. */
export function CoverInput({ fallback, children }: CoverInputProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  return (
    <CoverCard
      title={state.title}
      picture={state.mediaThumb || fallback}
      badge={
        <FileUploader
          target="mediaThumb"
          handleUpdateState={handleUpdateState}
          render={({ handleFileSelect, isUploading }) => (
            <IconButton
              variant="on-picture"
              className="edit-cover-button"
              label={t('common:imports.qvWeb.ui.dsc.image.ImagesSelector.edit_cover', 'Edit Cover Image')}
              loading={isUploading}
              onClick={handleFileSelect}
            >
              <PencilIcon />
            </IconButton>
          )}
        />
      }
    >
      {children}
    </CoverCard>
  )
}
