import type { ReactNode } from 'react'
import './BadgeTag.css'
import type { SwitchProps } from './Toggle'

interface BadgeTagProps extends Omit<SwitchProps, 'onChange'> {
  text: string
  icon?: ReactNode
  onChange?(value: boolean): void
}

export function BadgeTag({ text, icon, className = '', value = false, onChange, ...props }: BadgeTagProps) {
  return (
    <button
      {...props}
      type="button"
      role="switch"
      aria-checked={value}
      className={`dsc-display-badges-tag ${className} ${value ? 'active' : ''}`}
      onClick={() => onChange?.(!value)}
    >
      {icon}
      <span>{text}</span>
    </button>
  )
}
