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
    // Ignore the second click of a double click: it would press the button of the next panel.
    if (event.detail < 2) onClick()
  }
  return (
    <Button {...props} onClick={click}>
      {text}
    </Button>
  )
}
