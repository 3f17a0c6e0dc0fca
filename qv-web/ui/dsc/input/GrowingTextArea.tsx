import { type TextareaHTMLAttributes, type Ref, useImperativeHandle, useLayoutEffect, useRef } from 'react'
import './GrowingTextArea.css'

/** For browsers that don't size a field by its content themselves. */
function fit(area: HTMLTextAreaElement) {
  if (CSS.supports('field-sizing', 'content')) return
  area.style.height = 'auto'
  area.style.height = `${area.scrollHeight + area.offsetHeight - area.clientHeight}px`
}

interface GrowingTextAreaProps extends TextareaHTMLAttributes<HTMLTextAreaElement> {
  ref?: Ref<HTMLTextAreaElement>
}

/** A text area as high as its text. */
export function GrowingTextArea({ ref, className = '', ...props }: GrowingTextAreaProps) {
  const area = useRef<HTMLTextAreaElement>(null)
  useImperativeHandle(ref, () => area.current!)
  useLayoutEffect(() => fit(area.current!))
  return <textarea onInput={({ currentTarget }) => fit(currentTarget)} {...props} ref={area} className={`growing-text-area ${className}`} />
}
