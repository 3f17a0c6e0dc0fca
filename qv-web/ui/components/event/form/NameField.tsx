import { useTranslation } from 'react-i18next'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { MAX_TITLE_LENGTH } from './eventDraft'

interface NameFieldProps {
  label: string
  value: string
  onChange(name: string): void
  /** An error other than the length. */
  error?: string
}

/** The title of an event or of a part of it. */
export function NameField({ error, ...field }: NameFieldProps) {
  const { t } = useTranslation()
  const isTooLong = field.value.length > MAX_TITLE_LENGTH
  const text = isTooLong ? t('common:eventGroupForm.title_too_long', 'A title can have up to 50 characters.') : error
  return <FilledTextField {...field} required error={Boolean(text)} helperText={text} />
}
