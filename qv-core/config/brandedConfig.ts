import { logger } from 'qv-core/services/logger'
import { getPackageName, isNativePlatform } from 'qv-core/services/phoneShell'
import { once } from 'qv-core/utilities/once'
import { APP_CONFIG, IS_LOCAL_DEPLOYMENT } from './appConfig'
import * as branding from './siteBranding'
import { withQuery } from './urls'

// Everything that a white-label site may set for itself is read here; what the whole deployment shares, from APP_CONFIG.

const log = logger('brandedConfig')
const config = APP_CONFIG.public

function readPackageName() {
  try {
    return getPackageName()
  } catch (error) {
    log.warn('The phone app tells no package name', error)
  }
}

const site = (): branding.Site => ({
  host: globalThis.location?.host ?? '',
  packageName: readPackageName(),
  isNative: isNativePlatform(),
})

/** The deployment's configuration with what the current site changes in it. */
export const getBrandedConfig = once(() => branding.brandConfig(config, site()))

/** The current site's own entry, or an empty record. */
export const getDomainBranding = once(() => branding.domainBranding(config, site()))

/** The current site's address, without scheme. */
export const getRootUrl = () => branding.rootUrl(config, site())

/** A path of the client as a link that works anywhere. */
export const getShareAddress = (path: string) => `${IS_LOCAL_DEPLOYMENT ? location.protocol : 'https:'}//${getRootUrl()}${path}`

/** Where "/" leads a visitor and somebody who is logged in. */
export const getRootRedirects = once(() => branding.rootRedirects(config, site()))

/** Where a visitor logs in to come back to a path; a site with a front door of its own begins there. */
export const getLoginPath = (returnTo: string) => getBrandedConfig().private_route_redirect ?? withQuery('/login', { returnTo })

export const getDefaultGroupCode = () => branding.defaultGroupCode(config, site())

export const getBrandLogos = () => branding.brandLogos(config, site())

export const getFirebaseConfig = once(() => branding.firebaseProject(config, site()))

export const getGoogleConfig = () => config.Google

export const getOptionalPostTypes = () => getBrandedConfig().optionalPostTypes

export const getInAppBrowserOptions = () => ({ toolBarColor: '#FFFFFF' })
