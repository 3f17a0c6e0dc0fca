import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { isEmptyOrValidUrl } from '../link/linkTarget'
import { TextField } from './TextField'

interface UrlFieldProps {
  name?: string
  label?: string
  placeholder?: string
  required?: boolean
  value: string
  onChange(value: string): void
}

/** A field for an external URL. It reports an invalid one when the user has finished typing. */
export function UrlField({ onChange, ...field }: UrlFieldProps) {
  const { t } = useTranslation()
  const [isTyped, setIsTyped] = useState(true)
  return (
    <TextField
      {...field}
      autoComplete="off"
      error={isTyped && !isEmptyOrValidUrl(field.value) && t('common:unusable_address', "This link can't be used.")}
      onBlur={() => setIsTyped(true)}
      onChange={(value) => {
        setIsTyped(false)
        onChange(value)
      }}
    />
  )
}
