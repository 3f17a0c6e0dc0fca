import { useTranslation } from 'react-i18next'
import { IconButton } from '../button/IconButton'
import { CloseIcon } from '../icons'
import './ModalSelect.css'
import { SelectButton } from './SelectButton'

interface ModalSelectProps<Value extends string | number> {
  title?: string
  prompt?: string
  className?: string
  value?: NoInfer<Value> | ''
  onChange(value: NoInfer<Value> | ''): void
  options: readonly Value[]
  /** Labels by value. By default the value itself is the label. */
  displayValues?: Partial<Record<Value, string>>
  clearable?: boolean
}

export function ModalSelect<Value extends string | number>(props: ModalSelectProps<Value>) {
  const { title, prompt = '', className = '', value, onChange, options, displayValues, clearable = false } = props
  const { t } = useTranslation()
  const labelOf = (option: Value) => (displayValues ? (displayValues[option] ?? '') : String(option))

  return (
    <section className={`dsc-forms-customInputs-select ${className}`}>
      <SelectButton
        title={title}
        prompt={prompt}
        label={value && labelOf(value)}
        getItems={() =>
          options.map((option) => ({ id: option, title: labelOf(option), selected: option === value, onClick: () => onChange(option) }))
        }
      />
      {clearable && value && (
        <IconButton className="x-button" size="small" label={t('common:global.verbs.clear', 'Clear')} onClick={() => onChange('')}>
          <CloseIcon size={16} />
        </IconButton>
      )}
    </section>
  )
}
