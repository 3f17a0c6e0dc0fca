import type { ButtonHTMLAttributes, Ref } from 'react'

type MenubarButtonProps = ButtonHTMLAttributes<HTMLButtonElement> & { ref?: Ref<HTMLButtonElement>; label: string; isActive?: boolean }

/** A button that leaves the cursor where it is, and with it the keyboard of a phone. */
export function MenubarButton({ label, isActive, className = '', ...props }: MenubarButtonProps) {
  return (
    <button
      type="button"
      title={label}
      aria-label={label}
      aria-pressed={isActive}
      onMouseDown={(event) => event.preventDefault()}
      {...props}
      className={`editor-menubar-button ${isActive ? 'is-active' : ''} ${className}`}
    />
  )
}
