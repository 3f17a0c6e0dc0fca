import type { ChangeEvent, KeyboardEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { CloseIcon, PlusIcon } from '../icons'
import '../input/RadioTags.css'
import { chipColors } from './chipColors'
import './EditScreenSelect.css'

interface TagOption {
  text: string
  value: string
  color?: string
  /** Makes the option an action, which can't be selected. */
  onClick?(): void
}

interface EditScreenTagSelectProps {
  target: string
  /** The accessible name, if there is no visible text beside the list. */
  label?: string
  options: TagOption[]
  selected?: string[] | null
  placeholder?: string
  overrideContainerStyle?: string
  overrideSelectOptionItemClass?: string
  keepSelectedInOptions?: boolean
  hidePlaceholder?: boolean
  customSelectItemStyle?: boolean
  handleAddToList?(target: string, value: string): void
  handleSetList?(target: string, value: string): void
  handleRemoveFromList?(target: string, value: string): void
  allowMultiple?: boolean
}

/** On many systems a key press changes the value of a closed select. Here it opens the list instead. */
function openByKey(event: KeyboardEvent<HTMLSelectElement>) {
  const { key, ctrlKey, metaKey, currentTarget: list } = event
  // Browsers without `showPicker` open the list by themselves.
  if (!('showPicker' in list) || ctrlKey || metaKey || !/^(Arrow|Home|End|Page|.$)/.test(key)) return
  event.preventDefault()
  list.showPicker?.()
}

/** Selects several values with a native select, and shows them as chips that a click removes. */
export function EditScreenTagSelect(props: EditScreenTagSelectProps) {
  const { target, options, placeholder, overrideContainerStyle = 'edit-item-clear-column', allowMultiple = true } = props
  const { overrideSelectOptionItemClass: itemClass = 'select-option-item', keepSelectedInOptions, hidePlaceholder } = props
  const { t } = useTranslation()
  const selected = props.selected ?? []
  const select = t('common:imports.qvWeb.ui.components.generic.editScreen.editScreenTagSelect.select', 'Select')
  const prompt = placeholder ?? `${select}...`

  function choose(event: ChangeEvent<HTMLSelectElement>) {
    const option = options.find(({ value }) => value === event.target.value)
    if (!option) return
    if (option.onClick) {
      event.preventDefault()
      return option.onClick()
    }
    const report = allowMultiple ? props.handleAddToList : props.handleSetList
    report?.(target, option.value)
  }

  return (
    <div className={overrideContainerStyle}>
      <div className={`${itemClass} edit-screen-select ${hidePlaceholder || props.customSelectItemStyle ? 'compact' : ''}`}>
        {!hidePlaceholder && <span>{prompt}</span>}
        <PlusIcon size={16} />
        <select
          id={target}
          name={target}
          className="hidden-select-field"
          aria-label={props.label ?? prompt}
          value=""
          onKeyDown={openByKey}
          onChange={choose}
        >
          <option value="">- {select} -</option>
          {options
            .filter(({ value }) => keepSelectedInOptions || !selected.includes(value))
            .map(({ value, text }) => (
              <option key={value} value={value}>
                {text}
              </option>
            ))}
        </select>
      </div>
      {selected.map((value) => {
        const option = options.find((candidate) => candidate.value === value)
        const text = option?.text ?? value
        return (
          <button
            key={value}
            type="button"
            className={`${itemClass} selected`}
            style={chipColors(option?.color)}
            aria-label={t('common:imports.qvWeb.ui.dsc.select.EditScreenTagSelect.remove', { defaultValue: 'Remove {{text}}', text })}
            onClick={() => props.handleRemoveFromList?.(target, value)}
          >
            {text}
            <CloseIcon size={14} />
          </button>
        )
      })}
    </div>
  )
}
