import { type ComponentType, useLayoutEffect, useState } from 'react'
import { createPortal } from 'react-dom'

/** The same component, rendered into its own element in one of the overlay roots. */
export function withPortal<Props extends object>(Component: ComponentType<Props>, rootId = 'modal-root') {
  return function InPortal(props: Props) {
    const [container] = useState(() => document.createElement('div'))
    useLayoutEffect(() => {
      document.getElementById(rootId)?.append(container)
      return () => container.remove()
    }, [container])
    return createPortal(<Component {...props} />, container)
  }
}
