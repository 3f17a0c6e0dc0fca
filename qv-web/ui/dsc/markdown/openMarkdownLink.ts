import { getInAppBrowserOptions } from 'qv-core/config/brandedConfig'
import { isAppPath, toSafeHref } from 'qv-core/config/urls'
import { openBrowser } from 'qv-core/services/phoneShell'

/** Opens a link in a rendered text: internal ones without reloading the client, external ones in the phone app's browser. */
export function openMarkdownLink(event: MouseEvent, navigate: (path: string) => void) {
  const link = event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[data-window]')
  if (!link || event.defaultPrevented || event.button || event.ctrlKey || event.metaKey || event.shiftKey) return
  const url = toSafeHref(link.getAttribute('href'))
  event.preventDefault()
  if (isAppPath(url)) navigate(url)
  else if (url) openBrowser({ url, windowName: link.dataset.window, toolbarColor: getInAppBrowserOptions().toolBarColor })
}
