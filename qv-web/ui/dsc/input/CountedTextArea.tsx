import { type ChangeEvent, type Ref, useState } from 'react'
import './field.css'
import { GrowingTextArea } from './GrowingTextArea'

interface CountedTextAreaProps {
  ref?: Ref<HTMLTextAreaElement>
  name: string
  value?: string
  defaultValue?: string
  placeholder?: string
  maxCharacter?: number
  title?: string
  handleChange?(event: ChangeEvent<HTMLTextAreaElement>): void
  defaultClasses?: string
  minHeight?: number | string
  noResize?: boolean
  readOnly?: boolean
  autoResize?: boolean
  autoComplete?: string
  showCount?: boolean
}

export function CountedTextArea(props: CountedTextAreaProps) {
  const { ref, name, value, defaultValue, placeholder, maxCharacter = 0, title, handleChange, defaultClasses = 'text-field' } = props
  const { minHeight, noResize, readOnly, autoResize, autoComplete, showCount = true } = props
  const [length, setLength] = useState((value ?? '').length)

  function change(event: ChangeEvent<HTMLTextAreaElement>) {
    setLength(event.target.value.length)
    handleChange?.(event)
  }

  const isExample = readOnly && !autoResize
  const Area = autoResize ? GrowingTextArea : 'textarea'
  return (
    <div>
      {title && (
        <label className="field-label" htmlFor={name}>
          <span className="field-title">{title}</span>
        </label>
      )}
      <Area
        ref={ref}
        id={name}
        name={name}
        placeholder={placeholder}
        maxLength={maxCharacter || undefined}
        className={autoResize ? `${defaultClasses} new-post-field` : defaultClasses}
        style={{ minHeight: autoResize ? 30 : minHeight, resize: noResize ? 'none' : undefined }}
        autoComplete={autoComplete}
        {...(isExample ? { readOnly } : { value, defaultValue: value === undefined ? defaultValue : undefined, onChange: change })}
      />
      {showCount && <div className="field-count">{maxCharacter - length}</div>}
    </div>
  )
}
