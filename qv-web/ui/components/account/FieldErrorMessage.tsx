import { useTranslation } from 'react-i18next'
import './FieldErrorMessage.css'

interface FieldErrorMessageProps {
  error?: string | null
  /** Adds space above the message. */
  padding?: boolean
}

/** An error message of a field or a whole form. */
export function FieldErrorMessage({ error, padding = false }: FieldErrorMessageProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.errors' })
  const isEmailMissing = error?.toLowerCase() === 'missing or invalid email'
  return (
    <p className={`field-error-message ${padding ? 'padded' : ''}`.trimEnd()} role="alert">
      {isEmailMissing ? t('missing_or_invalid_email', 'Please enter a valid email address.') : error || t('error', 'Something went wrong.')}
    </p>
  )
}
