// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { IncrementStepper } from './IncrementStepper'
import { Slider } from './Slider'

afterEach(cleanup)

describe('IncrementStepper', () => {
  it.each([
    [{ min: 1 }, 'Less', 1],
    [{ min: 1 }, 'More', 1],
    [{ value: 9.5, max: 10 }, 'More', 10],
    [{ value: 0, step: 5 }, 'Less', -5],
  ])('with the props %j, the button "%s" changes the value to %d', async (props, button, expected) => {
    const onChange = vi.fn()
    render(<IncrementStepper {...props} onChange={onChange} />)
    await userEvent.click(screen.getByRole('button', { name: button }))
    expect(onChange).toHaveBeenCalledExactlyOnceWith(expected)
  })

  it('limits typed numbers to the bounds, and reports an emptied field as false', async () => {
    const onChange = vi.fn()
    render(<IncrementStepper uncontrolled max={10} onChange={onChange} />)
    const field = screen.getByPlaceholderText('...') as HTMLInputElement
    await userEvent.type(field, '25')
    expect(field.value).toBe('10')
    await userEvent.clear(field)
    expect(onChange).toHaveBeenLastCalledWith(false)
  })
})

describe('Slider', () => {
  const scale = { min: 0, max: 1, step: 0.1 }

  it.each([
    [0.95, 'ArrowUp', 1],
    [0.2, 'ArrowRight', 0.3],
    [0.05, 'PageDown', 0],
    [0.5, 'Home', 0],
    [0.5, 'End', 1],
  ])('at %d the key %s changes the value to %d', (value, key, expected) => {
    const onChange = vi.fn()
    render(<Slider {...scale} value={value} onChange={onChange} />)
    fireEvent.keyDown(screen.getByRole('slider'), { key })
    expect(onChange).toHaveBeenCalledExactlyOnceWith(expected)
  })

  it('ignores the keyboard while disabled', () => {
    const onChange = vi.fn()
    render(<Slider {...scale} value={0.5} disabled onChange={onChange} />)
    fireEvent.keyDown(screen.getByRole('slider'), { key: 'End' })
    expect(onChange).not.toHaveBeenCalled()
  })
})
