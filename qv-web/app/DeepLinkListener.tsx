import { APP_CONFIG } from 'qv-core/config/appConfig'
import { getRootUrl } from 'qv-core/config/brandedConfig'
import { isAppPath } from 'qv-core/config/urls'
import { onAppEvent } from 'qv-core/services/phoneShell'
import { useEffect } from 'react'
import { useNavigate } from 'react-router'

/** The path in a link that was opened with the phone app. */
export function deepLinkPath(url: string, prefixes: readonly string[]) {
  const paths = prefixes.filter((prefix) => url.startsWith(prefix)).map((prefix) => url.slice(prefix.length))
  return paths.find(isAppPath)
}

export function DeepLinkListener() {
  const navigate = useNavigate()
  useEffect(() => {
    const prefixes = APP_CONFIG.public.deep_link_domains ?? [`https://${getRootUrl()}`]
    const stop = onAppEvent('appUrlOpen', ({ url }) => {
      const path = deepLinkPath(url, prefixes)
      if (path) navigate(path)
    })
    return () => void stop()
  }, [navigate])
  return null
}
