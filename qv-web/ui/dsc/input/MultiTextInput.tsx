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
  const remove = (index: number) => onChange(values.length > 1 ? values.toSpliced(index, 1) : [''])
  return (
    <section className={`dsc-forms-customInputs-multiTextInput multi-input ${className}`}>
      {label && <p className="field-label">{label}</p>}
      <ul>
        {values.map((value, index) => (
          <li key={index}>
            <FilledTextField label={inputLabels} value={value} onChange={(text) => onChange(values.with(index, text))} />
            <IconButton label={t('common:global.verbs.delete', 'Delete')} onClick={() => remove(index)}>
              <TrashIcon />
            </IconButton>
          </li>
        ))}
      </ul>
      <Button variant="quiet" icon={<PlusIcon />} onClick={() => onChange([...values, ''])}>
        {buttonText || t('common:global.verbs.add', 'Add')}
      </Button>
    </section>
  )
}
