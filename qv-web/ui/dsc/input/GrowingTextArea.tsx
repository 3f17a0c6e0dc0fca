import { type CSSProperties, type Ref, type TextareaHTMLAttributes, useImperativeHandle, useLayoutEffect, useRef } from 'react'
import './GrowingTextArea.css'

/** For browsers without `field-sizing`. */
function fitHeight(area: HTMLTextAreaElement) {
  if (CSS.supports('field-sizing', 'content')) return
  area.style.height = 'auto'
  area.style.height = `${area.scrollHeight + area.offsetHeight - area.clientHeight}px`
}

interface GrowingTextAreaProps extends TextareaHTMLAttributes<HTMLTextAreaElement> {
  ref?: Ref<HTMLTextAreaElement>
}

/** A text area that grows with its text. `rows` sets its minimum height. */
export function GrowingTextArea({ ref, className = '', rows, style, ...props }: GrowingTextAreaProps) {
  const area = useRef<HTMLTextAreaElement>(null)
  useImperativeHandle(ref, () => area.current!)
  useLayoutEffect(() => fitHeight(area.current!))
  return (
    <textarea
      onInput={({ currentTarget }) => fitHeight(currentTarget)}
      {...props}
      ref={area}
      rows={rows}
      // `field-sizing` ignores the `rows` attribute.
      style={{ '--rows': rows, ...style } as CSSProperties}
      className={`growing-text-area ${className}`}
    />
  )
}
