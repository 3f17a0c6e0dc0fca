import { roundToMultiple } from 'qv-core/utilities/numbers'
import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import './Slider.css'

interface SliderProps {
  id?: string
  /** What the slider sets. */
  label?: string
  className?: string
  value: number
  onChange(value: number): void
  min?: number
  max?: number
  step?: number
  displayValue?: string
  hideInlineDisplay?: boolean
  hideTooltip?: boolean
  disabled?: boolean
  /** Makes dragging snap to multiples of `step`. By default, only the keys change the value by steps. */
  quantize?: boolean
}

export function Slider(props: SliderProps) {
  const { id, className = '', value, onChange, min = 0, max = 100, step = 1, displayValue, disabled = false, quantize = false } = props
  const { label, hideInlineDisplay = false, hideTooltip = false } = props
  const { t } = useTranslation()
  const [isTooltipShown, setIsTooltipShown] = useState(false)
  const thumb = useRef<HTMLDivElement>(null)

  const clamp = (newValue: number) => Math.min(max, Math.max(min, newValue))
  // Rounds, because steps of 0.1 add up to 0.30000000000000004.
  const change = (newValue: number) => onChange(Number(clamp(newValue).toPrecision(12)))
  const position = `${((clamp(value) - min) * 100) / (max - min)}%`
  const text = displayValue || value.toFixed(2)

  function press(event: PointerEvent<HTMLElement>) {
    event.preventDefault()
    if (disabled) return
    event.currentTarget.setPointerCapture(event.pointerId)
    thumb.current?.focus()
    setIsTooltipShown(true)
  }

  function drag(event: PointerEvent<HTMLElement>) {
    if (!event.currentTarget.hasPointerCapture(event.pointerId)) return
    const track = event.currentTarget.getBoundingClientRect()
    const newValue = clamp(((max - min) * (event.clientX - track.left)) / track.width + min)
    change(quantize ? roundToMultiple(newValue, step) : newValue)
  }

  function pressKey(event: KeyboardEvent) {
    if (disabled || event.key === 'Tab') return
    event.preventDefault()
    switch (event.key) {
      case 'ArrowRight':
      case 'ArrowUp':
      case 'PageUp':
        return change(value + step)
      case 'ArrowLeft':
      case 'ArrowDown':
      case 'PageDown':
        return change(value - step)
      case 'Home':
        return onChange(min)
      case 'End':
        return onChange(max)
      case ' ':
        return setIsTooltipShown(!isTooltipShown)
      case 'Escape':
        return setIsTooltipShown(false)
    }
  }

  return (
    <div className={`dsc-forms-customInputs-slider ${className}`} aria-disabled={disabled}>
      <section onPointerDown={press} onPointerMove={drag} onPointerUp={() => setIsTooltipShown(false)}>
        <div role="presentation" className="track" />
        <div role="presentation" className="rail" style={{ width: position }} />
        <div
          id={id}
          ref={thumb}
          role="slider"
          className="thumb"
          style={{ left: position }}
          tabIndex={disabled ? -1 : 0}
          aria-label={label || t('common:imports.qvWeb.ui.dsc.input.Slider.label', 'Slider Handle')}
          aria-valuenow={value}
          aria-valuemin={min}
          aria-valuemax={max}
          aria-valuetext={text}
          aria-disabled={disabled}
          onKeyDown={pressKey}
          onFocus={() => setIsTooltipShown(true)}
          onBlur={() => setIsTooltipShown(false)}
        >
          {!hideTooltip && (
            <output aria-hidden className={`tooltip ${isTooltipShown ? 'show' : ''}`}>
              {text}
            </output>
          )}
        </div>
      </section>
      {!hideInlineDisplay && <output htmlFor={id}>{text}</output>}
    </div>
  )
}
