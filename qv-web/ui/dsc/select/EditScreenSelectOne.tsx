import type { ChangeEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronDownIcon } from '../icons'
import '../input/Field.css'
import './EditScreenSelect.css'
import './SelectButton.css'

interface EditScreenSelectOneProps {
  target: string
  options: { value: string; text: string }[]
  selected?: string | null
  title?: string
  hideTitle?: boolean
  handleChange(event: ChangeEvent<HTMLSelectElement>): void
}

/** Selects one value with a native select. */
export function EditScreenSelectOne({ target, options, selected, hideTitle, handleChange, ...props }: EditScreenSelectOneProps) {
  const { t } = useTranslation()
  const select = t('common:imports.qvWeb.ui.components.generic.editScreen.editScreenSelectOne.select', 'Select')
  const title =
    props.title ?? t('common:imports.qvWeb.ui.components.generic.editScreen.editScreenSelectOne.default_filter', 'Default filter')
  const chosen = options.find(({ value }) => value === selected)
  return (
    <div className="edit-screen-select-one">
      {!hideTitle && (
        <label className="edit-item-label field-label" htmlFor={target}>
          {title}
        </label>
      )}
      <div className="select-add-new select-button edit-screen-select">
        <span className={chosen ? undefined : 'select-button-prompt'}>{chosen?.text ?? `${select}...`}</span>
        <ChevronDownIcon className="caret" />
        <select
          id={target}
          name={target}
          className="hidden-select-field"
          aria-label={hideTitle ? title : undefined}
          value={chosen?.value ?? ''}
          onChange={handleChange}
        >
          <option value="">- {select} -</option>
          {options.map(({ value, text }) => (
            <option key={value} value={value}>
              {text}
            </option>
          ))}
        </select>
      </div>
    </div>
  )
}
