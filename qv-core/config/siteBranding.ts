import type { DomainBrandingEntry, FirebaseConfig, PublicConfig } from './schema'

/** The site or phone app in which the client runs. One deployment serves several of them. */
export interface Site {
  /** The page's host, with its port. */
  host: string
  packageName?: string
  isNative: boolean
}

/** The configuration with a site's overrides, including settings that only exist for sites. */
export type BrandedConfig = PublicConfig & Pick<DomainBrandingEntry, 'signupToggles' | 'customErrorMessages' | 'disablePersistedCache'>

/** The entries whose key is part of the app's package name or, in a browser, of the host. Later entries take precedence. */
function matchingEntries(config: PublicConfig, site: Site): DomainBrandingEntry[] {
  const identity = site.packageName || site.host
  return Object.entries(config.domainBranding)
    .filter(([key]) => identity.includes(key))
    .map(([, entry]) => entry)
}

export const brandConfig = (config: PublicConfig, site: Site): BrandedConfig => Object.assign({}, config, ...matchingEntries(config, site))

export const domainBranding = (config: PublicConfig, site: Site): Partial<DomainBrandingEntry> => matchingEntries(config, site).at(-1) ?? {}

export const rootUrl = (config: PublicConfig, site: Site): string =>
  domainBranding(config, site).root_url ?? (config.whitelabel_url || config.root_url)

/** The last non-empty value in the site's entries. */
function lastSet<Key extends keyof DomainBrandingEntry>(config: PublicConfig, site: Site, ...keys: Key[]) {
  const values = matchingEntries(config, site).flatMap((entry) => keys.map((key) => entry[key]))
  return values.findLast((value) => value)
}

export const rootRedirects = (config: PublicConfig, site: Site) => ({
  root_redirect: site.isNative
    ? (lastSet(config, site, 'root_redirect', 'root_redirect_native') ?? (config.root_redirect_native || config.root_redirect) ?? '/join')
    : (lastSet(config, site, 'root_redirect') ?? config.root_redirect ?? '/join'),
  root_redirect_loggedin: lastSet(config, site, 'root_redirect_loggedin') ?? config.root_redirect_loggedin ?? '/home',
})

export const defaultGroupCode = (config: PublicConfig, site: Site) => lastSet(config, site, 'defaultGroupCode') ?? config.defaultGroupCode

/** The logo, two logos for dark backgrounds, and the cover photo. */
export const brandLogos = (config: PublicConfig, site: Site) =>
  [
    lastSet(config, site, 'defaultLogoBackup') ?? config.defaultLogoBackup,
    lastSet(config, site, 'defaultLogoBackupWhite') ?? config.defaultLogoBackupWhite,
    lastSet(config, site, 'defaultLogoBackupWhiteAlt') ?? config.defaultLogoBackupWhiteAlt,
    lastSet(config, site, 'defaultCoverPhoto') ?? '',
  ] as const

export function firebaseProject({ firebaseConfig }: PublicConfig, site: Site): FirebaseConfig | undefined {
  if (!Array.isArray(firebaseConfig)) return firebaseConfig
  return firebaseConfig.findLast(
    (choice) => (site.packageName && site.packageName === choice.appId) || choice.hosts.some((host) => site.host.includes(host)),
  )?.config
}
