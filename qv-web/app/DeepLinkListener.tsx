import { isAppPath } from 'qv-core/config/addresses'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { getRootUrl } from 'qv-core/config/brandedConfig'
import { onAppEvent } from 'qv-core/services/phoneShell'
import { useEffect } from 'react'
import { useNavigate } from 'react-router'

/** The path in an address of ours that was opened with the phone app. */
export function deepLinkPath(address: string, prefixes: readonly string[]) {
  const paths = prefixes.filter((prefix) => address.startsWith(prefix)).map((prefix) => address.slice(prefix.length))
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
