import { useLayoutEffect } from 'react'
import { useLocation } from 'react-router'

export const flowPageClass = (path: string) => `flow-page-${path.replace(/^\/|\/$/g, '').replaceAll('/', '-')}`

/** Names the page in the class of the app's root element, for product tours and custom site styles. */
export function useFlowPageClass() {
  const { pathname } = useLocation()
  useLayoutEffect(() => {
    document.getElementById('app')!.className = flowPageClass(pathname)
  }, [pathname])
}
