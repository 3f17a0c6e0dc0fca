import type { ButtonHTMLAttributes, Ref } from 'react'

type MenubarButtonProps = ButtonHTMLAttributes<HTMLButtonElement> & { ref?: Ref<HTMLButtonElement>; label: string; isActive?: boolean }

/** A button that doesn't take the focus from the text, so that a phone's keyboard stays open. */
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
