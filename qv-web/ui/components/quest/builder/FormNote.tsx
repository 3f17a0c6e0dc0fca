import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { useIsUploading } from '../../../dsc/overlay/useClosing'

interface FormNoteProps {
  isSending: boolean
  children: ReactNode
}

/** Beside a form's buttons: what it is busy with, or what else there is to say. */
export function FormNote({ isSending, children }: FormNoteProps) {
  const { t } = useTranslation()
  const isUploading = useIsUploading()
  if (isUploading) return <p role="status">{t('common:picture_coming', 'A picture is still on its way …')}</p>
  return children && <p role={isSending ? 'status' : undefined}>{children}</p>
}
