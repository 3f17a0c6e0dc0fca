import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import { IconButton } from '../button/IconButton'
import { PlusIcon, TrashIcon } from '../icons'
import { FilledTextField } from './FilledTextField'
import './MultiInput.css'

interface MultiTextInputProps {
  /** Never empty: when the last entry is removed, an empty text remains. */
  values: string[]
  onChange(values: string[]): void
  label?: string
  inputLabels?: string
  buttonText?: string
  className?: string
}

export function MultiTextInput({ values, onChange, label = '', inputLabels = '', buttonText = '', className = '' }: MultiTextInputProps) {
  const { t } = useTranslation()
  // A field that the user has just added gets the focus. The fields that exist when the form opens don't.
  const [isAdding, setIsAdding] = useState(false)
  const remove = (index: number) => onChange(values.length > 1 ? values.toSpliced(index, 1) : [''])
  function add() {
    setIsAdding(true)
    onChange([...values, ''])
  }
  return (
    <section className={`dsc-forms-customInputs-multiTextInput multi-input ${className}`}>
      {label && <p className="field-label">{label}</p>}
      <ul>
        {values.map((value, index) => (
          <li key={index}>
            <FilledTextField
              autoFocus={isAdding}
              label={inputLabels}
              value={value}
              onChange={(text) => onChange(values.with(index, text))}
            />
            <IconButton label={t('common:global.verbs.delete', 'Delete')} onClick={() => remove(index)}>
              <TrashIcon />
            </IconButton>
          </li>
        ))}
      </ul>
      <Button variant="quiet" icon={<PlusIcon />} onClick={add}>
        {buttonText || t('common:global.verbs.add', 'Add')}
      </Button>
    </section>
  )
}
