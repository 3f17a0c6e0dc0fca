import { logger } from 'qv-core/services/logger'
import { getPackageName, isNativePlatform } from 'qv-core/services/phoneShell'
import { once } from 'qv-core/utilities/once'
import { APP_CONFIG, IS_LOCAL_DEPLOYMENT } from './appConfig'
import * as branding from './siteBranding'
import { withQuery } from './urls'

// Settings that a white-label site can override are read through these functions, all others from APP_CONFIG.

const log = logger('brandedConfig')
const config = APP_CONFIG.public

function readPackageName() {
  try {
    return getPackageName()
  } catch (error) {
    log.warn('Reading the package name of the phone app failed', error)
  }
}

const site = (): branding.Site => ({
  host: globalThis.location?.host ?? '',
  packageName: readPackageName(),
  isNative: isNativePlatform(),
})

/** The configuration with the overrides of the current site. */
export const getBrandedConfig = once(() => branding.brandConfig(config, site()))

/** The overrides of the current site, or an empty object. */
export const getDomainBranding = once(() => branding.domainBranding(config, site()))

/** The host of the current site, without scheme. */
export const getRootUrl = () => branding.rootUrl(config, site())

/** An absolute URL for a path of the client, for sharing. */
export const getShareUrl = (path: string) => `${IS_LOCAL_DEPLOYMENT ? location.protocol : 'https:'}//${getRootUrl()}${path}`

/** Where "/" redirects visitors and logged-in users. */
export const getRootRedirects = once(() => branding.rootRedirects(config, site()))

/** The login path that leads back to `returnTo`. Some sites have a landing page instead. */
export const getLoginPath = (returnTo: string) => getBrandedConfig().private_route_redirect ?? withQuery('/login', { returnTo })

export const getDefaultGroupCode = () => branding.defaultGroupCode(config, site())

export const getBrandLogos = () => branding.brandLogos(config, site())

export const getFirebaseConfig = once(() => branding.firebaseProject(config, site()))

export const getGoogleConfig = () => config.Google

export const getOptionalPostTypes = () => getBrandedConfig().optionalPostTypes

export const getInAppBrowserOptions = () => ({ toolBarColor: '#FFFFFF' })
