import type { ConfigFile } from '../schema'
import * as accounts from './accounts.ts'
import { OFFLINE_WORKER, PRODUCTION_API, quorvane } from './quorvane.ts'
import { EVENT_TYPES, mainTemplates, metaInfo, navigation, sharedConfig } from './shared.ts'
import { LUMEN_COMMONS_DOMAIN, LUMEN_COMMONS_GROUP, lumenCommons, lumenCommonsErrorMessages } from './whiteLabelSites.ts'

/** Lumen Commons on its own site, using the API of the main deployment. */
export const lmc: ConfigFile = {
  public: {
    ...sharedConfig,
    ...mainTemplates,
    defaultLogoBackup: lumenCommons.defaultLogoBackup,
    defaultLogoBackupWhite: lumenCommons.defaultLogoBackupWhite,
    defaultLogoBlack: lumenCommons.defaultLogoBlack,
    copyright: lumenCommons.copyright,
    companyAddress: quorvane.companyAddress,
    privacyPolicy: lumenCommons.privacyPolicy,
    termsOfService: lumenCommons.termsOfService,
    configName: 'lmc',
    version: '4.31.0',
    siteName: 'Lumen Commons',
    emailFrom: lumenCommons.emailFrom,
    favicon: lumenCommons.favicon,
    metaInfo: metaInfo('Lumen Commons', LUMEN_COMMONS_DOMAIN, 'lumen-commons'),
    root_url: LUMEN_COMMONS_DOMAIN,
    apiUrl: PRODUCTION_API,
    deep_link_domains: [`https://${LUMEN_COMMONS_DOMAIN}`],
    eventTypes: EVENT_TYPES,
    GATracking: accounts.analytics.lumenCommons,
    firebaseConfig: accounts.firebase.lumenCommons,
    torus: accounts.torus.production,
    filestack: { ...accounts.filestack, filePreview: true },
    defaultGroupCode: lumenCommons.defaultGroupCode,
    defaultCoverPhoto: lumenCommons.defaultCoverPhoto,
    userSnap: false,
    userSnapTesterEmails: ['ada', 'ben', 'cleo', 'dev'].map((name) => `${name}@${LUMEN_COMMONS_DOMAIN}`),
    brandColor1: lumenCommons.brandColor1,
    brandColor2: lumenCommons.brandColor2,
    pwaServiceWorker: OFFLINE_WORKER,
    slideMenu: { search: false },
    secondaryNavigation: navigation(['groups', 'home', 'messages', 'search', 'notifications', 'profile']),
    root_redirect: `/g/${LUMEN_COMMONS_GROUP}`,
    root_redirect_native: '/signup',
    root_redirect_loggedin: `/g/${LUMEN_COMMONS_GROUP}`,
    ceramic: accounts.ceramic.production,
    appflow: accounts.liveUpdate('quorvane', 'production-lmc', 'auto'),
    domainBranding: {
      lumencommons: { root_url: LUMEN_COMMONS_DOMAIN, siteName: 'Lumen Commons', customErrorMessages: lumenCommonsErrorMessages },
    },
  },
}
