import { isWebAddress } from 'qv-core/config/urls'
import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { linkTarget } from '../ui/dsc/link/linkTarget'

/** The link that a plain click would make the browser follow in this window. */
function clickedLink(event: MouseEvent) {
  if (event.defaultPrevented || event.button || event.metaKey || event.ctrlKey || event.shiftKey || event.altKey) return undefined
  const link = (event.target as Element).closest?.('a')
  return link?.target && link.target !== '_self' ? undefined : link
}

/** Links that are no components, such as those in stored texts: our own change the route, others get a window of their own. */
export function useLinkInterceptor() {
  const navigate = useNavigate()
  const follow = useEffectEvent((event: MouseEvent) => {
    const link = clickedLink(event)
    const url = link?.getAttribute('href')
    if (!url || link!.hasAttribute('download') || !/^\/|^\w+:/.test(url)) return
    const target = linkTarget(url)
    if (target && 'route' in target) {
      event.preventDefault()
      navigate(target.route)
    } else if (isWebAddress(target?.href)) {
      event.preventDefault()
      window.open(target!.href, '_blank', 'noopener')
    }
  })
  useEffect(() => {
    window.addEventListener('click', follow)
    return () => window.removeEventListener('click', follow)
  }, [])
}
