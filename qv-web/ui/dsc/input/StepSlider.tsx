import type { ComponentProps } from 'react'
import { Slider } from './Slider'

interface StepSliderProps extends Omit<ComponentProps<typeof Slider>, 'min' | 'max' | 'step' | 'quantize'> {
  /** The values that can be selected, in ascending order. */
  steps: readonly number[]
}

/** A slider with steps of different sizes. */
export function StepSlider({ steps, value, onChange, displayValue = String(value), ...props }: StepSliderProps) {
  const index = steps.findLastIndex((step) => step <= value)
  return (
    <Slider
      {...props}
      displayValue={displayValue}
      value={Math.max(index, 0)}
      onChange={(chosen) => onChange(steps[Math.round(chosen)])}
      max={steps.length - 1}
      quantize
    />
  )
}
