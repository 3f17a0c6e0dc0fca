import * as accounts from './accounts.ts'
import { brandImage, brandLogos, metaInfo, navigation } from './shared.ts'

// Sites that the main deployment serves under other domains. Their privacy policies are on other hosts, because the client has no such
// page.

const alreadyRegistered = (site: string, sister: string) => ({
  signupEmailAlreadyExists: `This email address is already registered. If you have an account on ${site} or ${sister}, you can log in with it.`,
  signupPhoneAlreadyExists: `This phone number is already registered. If you have an account on ${site} or ${sister}, you can log in with it.`,
})

export const TOLLGATE_DOMAIN = 'tollgatehub.example'
const HALVARD_DOMAIN = 'halvardhub.example'
export const LUMEN_COMMONS_DOMAIN = 'lumencommons.example'
export const LUMEN_COMMONS_GROUP = '6c756d656e636f6d6d6f6e73'

export const tollgateHub = {
  root_url: TOLLGATE_DOMAIN,
  siteName: 'Tollgate Hub',
  emailFrom: `Tollgate Hub <no-reply@${TOLLGATE_DOMAIN}>`,
  ...brandLogos('tollgate'),
  privacyPolicy: `about.${TOLLGATE_DOMAIN}/privacy`,
  brandColor1: '#103B5C',
  brandColor2: '#5acae8',
  copyright: 'Tollgate Hub',
  companyAddress: 'Tollgate Hub, 2 Bridge Street, 00000 Example',
  defaultGroupCode: 'TOLLGATEHUB',
  defaultCoverPhoto: brandImage('tollgate', 'cover'),
  disableServiceWorker: true,
  favicon: '/images/favicon/tollgate/favicon.ico',
  root_redirect: '/g/746f6c6c6761746568756200',
  root_redirect_loggedin: '/dashboard',
  slideMenu: { search: false },
}

/** Additional settings in production. */
export const tollgateHubLive = {
  ...tollgateHub,
  customErrorMessages: alreadyRegistered(TOLLGATE_DOMAIN, HALVARD_DOMAIN),
  GATracking: accounts.analytics.tollgate,
  disablePersistedCache: true,
}

export const halvardHubLive = {
  ...tollgateHub,
  root_url: HALVARD_DOMAIN,
  siteName: 'Halvard Hub',
  emailFrom: `Halvard Hub <no-reply@${HALVARD_DOMAIN}>`,
  ...brandLogos('halvard'),
  privacyPolicy: `about.${HALVARD_DOMAIN}/privacy`,
  termsOfService: `about.${HALVARD_DOMAIN}/terms`,
  copyright: 'Halvard Hub',
  companyAddress: 'Halvard Hub, 3 Mill Road, 00000 Example',
  defaultGroupCode: 'HALVARD',
  defaultCoverPhoto: brandImage('halvard', 'cover'),
  favicon: '/images/favicon/halvard/favicon.ico',
  root_redirect: '/g/68616c766172646875620000',
  signupToggles: { hidePrivacyStep: true, hideAgeConsent: true },
  customErrorMessages: alreadyRegistered(HALVARD_DOMAIN, TOLLGATE_DOMAIN),
  GATracking: accounts.analytics.halvard,
  disablePersistedCache: true,
}

export const lumenCommons = {
  root_url: LUMEN_COMMONS_DOMAIN,
  siteName: 'Lumen Commons',
  emailFrom: `Lumen Commons <no-reply@${LUMEN_COMMONS_DOMAIN}>`,
  ...brandLogos('lumen-commons'),
  privacyPolicy: `about.${LUMEN_COMMONS_DOMAIN}/privacy`,
  termsOfService: `about.${LUMEN_COMMONS_DOMAIN}/terms`,
  brandColor1: '#ffeb3b',
  brandColor2: '#000000',
  copyright: 'Lumen Commons',
  defaultGroupCode: 'LMCOM',
  defaultCoverPhoto: brandImage('lumen-commons', 'cover'),
  disableServiceWorker: true,
  favicon: '/images/favicon/lmc/favicon.ico',
  root_redirect: `/g/${LUMEN_COMMONS_GROUP}`,
  root_redirect_native: '/signup',
  root_redirect_loggedin: '/dashboard',
  slideMenu: { search: false },
  secondaryNavigation: navigation(['home', 'messages', 'search', 'notifications', 'profile']),
}

export const lumenCommonsErrorMessages = alreadyRegistered(LUMEN_COMMONS_DOMAIN, 'app.quorvane.example')

export const lumenCommonsLive = {
  ...lumenCommons,
  customErrorMessages: lumenCommonsErrorMessages,
  GATracking: accounts.analytics.lumenCommons,
}

export const withMetaInfo = <Entry extends { siteName: string; root_url: string }>(entry: Entry, brand: string) => ({
  ...entry,
  metaInfo: metaInfo(entry.siteName, entry.root_url, brand),
})
