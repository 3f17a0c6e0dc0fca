import type { CSSProperties } from 'react'
import { useTranslation } from 'react-i18next'
import './BuilderColorPicker.css'

interface ColorPickerProps {
  title: string
  value: string
  onChange(color: string): void
  colors: readonly string[]
  /** Shows each colour as the background of light text. By default, it is the colour of the text. */
  darkMode?: boolean
  /** Shows only the colours, without text. */
  isPlain?: boolean
}

const NAMES: Record<string, string> = {
  '#fff': 'White',
  '#000': 'Black',
  'var(--color-grayscale-label)': 'Grey',
  'var(--color-grayscale-body)': 'Dark grey',
  'var(--color-qv-primary)': 'First colour of the theme',
  'var(--color-qv-secondary)': 'Second colour of the theme',
}

export function BuilderColorPicker({ title, value, onChange, colors, darkMode = false, isPlain = false }: ColorPickerProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.rainbowRoad.rrBuilder.colors' })
  const kind = isPlain ? 'plain' : darkMode ? 'as-ground' : 'as-text'
  return (
    <fieldset className={`builder-color-picker ${kind}`}>
      <legend className="field-label">{title}</legend>
      {colors.map((color) => (
        <button
          key={color}
          type="button"
          aria-label={t(color.replace(/\W+/g, '_'), NAMES[color])}
          aria-pressed={color === value}
          style={{ '--choice': color } as CSSProperties}
          onClick={() => onChange(color)}
        />
      ))}
    </fieldset>
  )
}
