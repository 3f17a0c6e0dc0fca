import type { MouseEvent, ReactNode } from 'react'
import { Button, type ButtonLook } from '../../dsc/button/Button'

interface FormButtonProps extends ButtonLook {
  text?: ReactNode
  className?: string
  disabled?: boolean
  'aria-label'?: string
  onClick(): void
}

export function FormButton({ text = 'Submit', onClick, ...props }: FormButtonProps) {
  function click(event: MouseEvent) {
    event.preventDefault()
    // The second half of a double click would already answer for the panel that the first half has brought.
    if (event.detail < 2) onClick()
  }
  return (
    <Button {...props} onClick={click}>
      {text}
    </Button>
  )
}
