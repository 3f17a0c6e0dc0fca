import type { InputHTMLAttributes, ReactNode } from 'react'
import './ChoiceOption.css'

interface ChoiceOptionProps extends InputHTMLAttributes<HTMLInputElement> {
  type: 'radio' | 'checkbox'
  text?: ReactNode
  labelClassName?: string
}

/** A radio button or checkbox with a text that can be clicked too. */
export const ChoiceOption = ({ text, className = '', labelClassName = '', ...input }: ChoiceOptionProps) => (
  <label className={`choice-option ${labelClassName}`}>
    <input {...input} className={`choice-option-mark ${className}`} />
    <span>{text}</span>
  </label>
)
