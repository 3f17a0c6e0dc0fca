import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { TextField } from '../../../../dsc/input/TextField'
import { isUsable } from './editedTile'

interface AddressFieldProps {
  name: string
  placeholder: string
  value: string
  onChange(value: string): void
}

/** Takes an address outside, and says once it is typed when nothing can lead there. */
export function AddressField({ onChange, ...field }: AddressFieldProps) {
  const { t } = useTranslation()
  const [isTyped, setIsTyped] = useState(true)
  return (
    <TextField
      {...field}
      maxLength={256}
      autoComplete="off"
      error={isTyped && !isUsable(field.value) && t('common:unusable_address', "This address can't be used.")}
      onBlur={() => setIsTyped(true)}
      onChange={(value) => {
        setIsTyped(false)
        onChange(value)
      }}
    />
  )
}
