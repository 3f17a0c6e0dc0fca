import { getBrandedConfig, getInAppBrowserOptions } from 'qv-core/config/brandedConfig'
import { isNativePlatform, openBrowser } from 'qv-core/services/phoneShell'
import { type AnchorHTMLAttributes, lazy, type MouseEvent, Suspense } from 'react'
import { Link } from 'react-router'
import { EMBEDDED_TOOL_URLS, isExternalAppLink } from './externalTools'
import { linkTarget } from './linkTarget'

const FrameLink = lazy(() => import('./FrameLink'))

export interface SmartLinkProps extends Omit<AnchorHTMLAttributes<HTMLAnchorElement>, 'href'> {
  to?: string | null
  /** The target window in the phone app: "_system" is the device's browser. */
  nativeTarget?: string
  /** In the phone app, white instead of the theme's colour. */
  whiteColor?: boolean
  whiteColorOverride?: string
}

/**
 * A link to a URL from stored data. Pages of our own open in the same window, unless a `target` is given. If the URL could run a script,
 * only the content is shown.
 */
export function SmartLink({ to, target, nativeTarget = '_blank', whiteColor, whiteColorOverride = 'white', ...props }: SmartLinkProps) {
  const destination = linkTarget(to)
  if (!destination) return <a {...props} />
  if ('route' in destination) return <Link {...props} target={target} to={destination.route} />

  const { href } = destination
  if (EMBEDDED_TOOL_URLS.includes(href)) {
    return (
      <Suspense fallback={props.children}>
        <FrameLink {...props} href={href} />
      </Suspense>
    )
  }
  if (!isNativePlatform()) return <a {...props} href={href} target={target ?? '_blank'} rel="noopener" />

  const windowName = !href.includes('http') || isExternalAppLink(href) ? '_system' : nativeTarget
  function openInShell(event: MouseEvent) {
    event.preventDefault()
    openBrowser({ url: href, windowName, toolbarColor: windowName === '_system' ? undefined : getInAppBrowserOptions().toolBarColor })
  }
  const color = whiteColor ? whiteColorOverride : (getBrandedConfig().theme?.primaryColor ?? '#0094f6')
  return <a {...props} href={href} target={windowName} rel="noopener" style={{ ...props.style, color }} onClick={openInShell} />
}
