import { isWebUrl } from 'qv-core/config/urls'
import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { linkTarget } from '../ui/dsc/link/linkTarget'

/** The link that the browser would follow in this window after a plain click. */
function clickedLink(event: MouseEvent) {
  if (event.defaultPrevented || event.button || event.metaKey || event.ctrlKey || event.shiftKey || event.altKey) return undefined
  const link = (event.target as Element).closest?.('a')
  return link?.target && link.target !== '_self' ? undefined : link
}

/** Handles links outside components, such as those in stored texts: internal ones change the route, external ones open a new window. */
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
    } else if (isWebUrl(target?.href)) {
      event.preventDefault()
      window.open(target!.href, '_blank', 'noopener')
    }
  })
  useEffect(() => {
    window.addEventListener('click', follow)
    return () => window.removeEventListener('click', follow)
  }, [])
}
