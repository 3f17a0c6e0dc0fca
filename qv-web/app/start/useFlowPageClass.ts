import { useLayoutEffect } from 'react'
import { useLocation } from 'react-router'

export const flowPageClass = (path: string) => `flow-page-${path.replace(/^\/|\/$/g, '').replaceAll('/', '-')}`

/** Names the page on the application's element, so that a tour or a site's own style can tell pages apart. */
export function useFlowPageClass() {
  const { pathname } = useLocation()
  useLayoutEffect(() => {
    document.getElementById('app')!.className = flowPageClass(pathname)
  }, [pathname])
}
