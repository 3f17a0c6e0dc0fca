import type { ConfigFile } from '../schema'
import * as accounts from './accounts.ts'
import {
  brandLogos,
  EVENT_TYPES,
  mainBrandColors,
  mainTemplates,
  mainTheme,
  metaInfo,
  navigation,
  OPTIONAL_POST_TYPES,
  sharedConfig,
} from './shared.ts'
import {
  halvardHubLive,
  LUMEN_COMMONS_DOMAIN,
  lumenCommons,
  lumenCommonsLive,
  TOLLGATE_DOMAIN,
  tollgateHub,
  tollgateHubLive,
  withMetaInfo,
} from './whiteLabelSites.ts'

// The main deployment: production, staging and development.

export const PRODUCTION_API = 'api.quorvane.example'

/** All sites share one Firebase project, in which Lumen Commons has its own app. */
export const firebaseProjects = (...hosts: string[]) => [
  {
    hosts: ['quorvane.example', TOLLGATE_DOMAIN, ...hosts, 'localhost'],
    appId: accounts.phoneApps.quorvane,
    config: accounts.firebase.quorvane,
  },
  { hosts: [LUMEN_COMMONS_DOMAIN], appId: accounts.phoneApps.lumenCommons, config: accounts.firebase.lumenCommons },
]

export const OFFLINE_WORKER = '/offline-worker.js'

/** The brand of the main deployment. */
export const quorvane = {
  copyright: 'Quorvane',
  companyAddress: 'Quorvane, 1 Harbour Lane, 00000 Example',
  privacyPolicy: 'quorvane.example/privacy',
  termsOfService: 'quorvane.example/terms',
  ...brandLogos('quorvane'),
}

const main = {
  ...sharedConfig,
  ...quorvane,
  ...mainBrandColors,
  optionalPostTypes: OPTIONAL_POST_TYPES,
  eventTypes: EVENT_TYPES,
  defaultMembershipUrl: 'quorvane',
  restrictSignupToDefaultMembership: false,
}

export const productionQuorvane: ConfigFile = {
  public: {
    ...main,
    ...mainTemplates,
    configName: 'production-quorvane',
    version: '4.31.0',
    siteName: 'Quorvane',
    metaInfo: metaInfo('Quorvane', 'app.quorvane.example'),
    root_url: 'app.quorvane.example',
    apiUrl: PRODUCTION_API,
    deep_link_domains: ['https://app.quorvane.example'],
    GATracking: accounts.analytics.quorvane,
    firebaseConfig: firebaseProjects('halvardhub'),
    torus: accounts.torus.production,
    stripe: accounts.stripe.live,
    filestack: { ...accounts.filestack, filePreview: true },
    userSnap: false,
    userSnapTesterEmails: ['ada', 'ben', 'cleo', 'dev'].map((name) => `${name}@quorvane.example`),
    pwaServiceWorker: OFFLINE_WORKER,
    slideMenu: { search: true, discover: true, rainbowRoad: true },
    ceramic: accounts.ceramic.production,
    appflow: accounts.liveUpdate('quorvane', 'production-quorvane', 'auto'),
    awsMetrics: { namespace: 'Quorvane/Client' },
    domainBranding: {
      [TOLLGATE_DOMAIN]: {
        ...withMetaInfo(tollgateHubLive, 'tollgate'),
        secondaryNavigation: navigation(['groups', 'home', 'messages', 'notifications', 'profile']),
      },
      halvardhub: {
        ...withMetaInfo(halvardHubLive, 'halvard'),
        secondaryNavigation: navigation(['groups', 'home', 'messages', 'discover', 'notifications', 'profile']),
      },
      lumencommons: withMetaInfo(lumenCommonsLive, 'lumen-commons'),
    },
  },
}

export const stagingQuorvane: ConfigFile = {
  public: {
    ...main,
    ...mainTemplates,
    defaultGroupChannelTemplateUrl: 'staging-group-channel-template',
    defaultChannelTemplateUrl: 'staging-channel-template',
    configName: 'staging-quorvane',
    version: '4.31.0',
    siteName: 'Quorvane - Staging',
    metaInfo: metaInfo('Quorvane - Staging', 'staging.quorvane.example'),
    root_url: 'staging.quorvane.example',
    apiUrl: 'staging-api.quorvane.example',
    deep_link_domains: ['https://staging.quorvane.example'],
    userflow: accounts.userflow,
    showGettingStarted: true,
    firebaseConfig: firebaseProjects(),
    torus: accounts.torus.staging,
    stripe: accounts.stripe.test,
    filestack: { ...accounts.filestack, filePreview: true },
    defaultGroupCode: 'REHEARSAL',
    allowBlankBookCreation: true,
    homeButton: { picture: '/images/brands/quorvane/home.svg', title: 'Rehearsal', groupId: '72656865617273616c000000' },
    userSnap: false,
    userSnapTesterEmails: ['ada', 'ben'].map((name) => `${name}@quorvane.example`),
    pwaServiceWorker: OFFLINE_WORKER,
    pledge: {
      new_recruit_sms_override: 'Welcome! Your pledge has been counted. Open the link to claim your account.',
      failed_recruit_sms_override: 'Thank you for your pledge! You can join us whenever you like.',
      already_recruit_sms_override: 'Thank you! Your pledge has been added to your existing account.',
    },
    slideMenu: { search: true, actionItems: true, discover: true, rainbowRoad: true, showBookmarkIcon: true, showConnectionsIcon: true },
    ceramic: accounts.ceramic.staging,
    appflow: accounts.liveUpdate('quorvane', 'staging-quorvane', 'auto'),
    awsMetrics: { namespace: 'Quorvane/Client/Staging' },
    domainBranding: {
      [TOLLGATE_DOMAIN]: {
        ...tollgateHub,
        disablePersistedCache: true,
        secondaryNavigation: navigation(['groups', 'home', 'messages', 'discover', 'notifications', 'profile']),
      },
      lumencommons: lumenCommons,
    },
  },
}

const tollgateInDevelopment = {
  ...tollgateHub,
  secondaryNavigation: navigation(
    ['home', 'messages', 'notifications', 'profile'],
    ['navigator', 'home', 'messages', 'notifications', 'profile'],
  ),
}

const development = {
  ...main,
  configName: 'development-local',
  version: '4.31.0',
  siteName: 'Quorvane',
  GATracking: accounts.analytics.development,
  userflow: accounts.userflow,
  firebaseConfig: accounts.firebase.quorvane,
  torus: accounts.torus.staging,
  stripe: accounts.stripe.test,
  templatesUrl: 'templates',
  allowAnonymousSignups: true,
  homeButton: { picture: '/images/brands/quorvane/home.svg', title: 'Harbour Commons', groupId: '686f6d6567726f7570000000' },
  userSnap: true,
  userSnapTesterEmails: [],
  theme: mainTheme,
  slideMenu: { search: true, filterNewsfeed: true, discover: true, rainbowRoad: true, footerText: 'common:global.patent_pending' },
  ceramic: accounts.ceramic.staging,
  appflow: accounts.liveUpdate('quorvane', 'development-local', 'none'),
}

export const developmentLocal: ConfigFile = {
  public: {
    ...development,
    root_url: 'localhost:3000',
    apiUrl: 'localhost:4000',
    metaInfo: metaInfo('Quorvane', 'localhost:3000'),
    // Self-built instances have no legal texts yet, and ours don't apply to them.
    privacyPolicy: '',
    termsOfService: '',
    showGettingStarted: true,
    domainBranding: { [TOLLGATE_DOMAIN]: tollgateInDevelopment, lumencommons: lumenCommons },
  },
}

export const developmentJs: ConfigFile = {
  public: {
    ...development,
    root_url: 'development.quorvane.example',
    apiUrl: 'development-api.quorvane.example',
    metaInfo: metaInfo('Quorvane', 'development.quorvane.example'),
    domainBranding: {
      [TOLLGATE_DOMAIN]: tollgateInDevelopment,
      lumencommons: { ...lumenCommons, secondaryNavigation: navigation(['home', 'messages', 'discover', 'notifications', 'profile']) },
    },
  },
}

export const quaytest: ConfigFile = {
  public: {
    ...sharedConfig,
    copyright: quorvane.copyright,
    companyAddress: quorvane.companyAddress,
    privacyPolicy: quorvane.privacyPolicy,
    termsOfService: quorvane.termsOfService,
    defaultLogoBackup: quorvane.defaultLogoBackup,
    defaultLogoBackupWhite: quorvane.defaultLogoBackupWhite,
    defaultLogoBlack: quorvane.defaultLogoBlack,
    configName: 'quaytest',
    version: '3.3.0',
    root_url: 'quaytest.quorvane.example',
    apiUrl: 'quaytest.quorvane.example',
    defaultMembershipUrl: 'quorvane',
    restrictSignupToDefaultMembership: false,
    templatesUrl: 'templates',
    userSnap: true,
    appflow: accounts.liveUpdate('quorvane', 'quaytest', 'none'),
    domainBranding: {},
  },
}
