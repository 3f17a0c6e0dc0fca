import type { ConfigFile } from '../schema'
import * as accounts from './accounts.ts'
import { brandImage, brandLogos, EVENT_TYPES, metaInfo, navigation, sharedConfig } from './shared.ts'

const WHITELABEL_URL = 'community.verdance.example'

const branding = { defaultCoverPhoto: brandImage('verdance', 'cover'), defaultGroupCode: 'VERDANCE' }

const verdance = {
  ...sharedConfig,
  ...brandLogos('verdance'),
  copyright: 'Verdance',
  favicon: '/images/favicon/verdance/favicon.ico',
  companyAddress: 'Verdance, 4 Orchard Way, 00000 Example',
  privacyPolicy: 'verdance.example/privacy',
  termsOfService: 'verdance.example/terms',
  version: '4.31.0',
  userflow: accounts.userflow,
  showGettingStarted: true,
  defaultMembershipUrl: 'quorvane',
  defaultGroupCode: 'VERDANCE',
  defaultJoinInstructions: 'verdance_join_instructions',
  defaultGroupCodePlaceholder: 'verdance_shortcode_placeholder',
  disableInlinePrefilledSignupLink: true,
  restrictSignupToDefaultMembership: true,
  allowAnonymousSignups: true,
  homeButton: { picture: brandImage('verdance', 'home'), title: 'Verdance', groupId: '76657264616e636500000000' },
  userGuide: 'guide.verdance.example',
  templatesUrl: 'templates',
  userSnap: false,
  userSnapOverrideSrc: '',
  userSnapTesterEmails: ['ada', 'ben', 'cleo', 'dev', 'eli', 'fay'].map((name) => `${name}@verdance.example`),
  brandColor1: '#000000',
  brandColor2: '#d29e0e',
  theme: {
    primaryColor: '#00AF90',
    primaryAccent: '#cff2ee',
    primaryHighlight: '#00AF90',
    primaryShade: '#007a65',
    thumbHighlight: '#00AF90',
    secondaryColor: '#0070BF',
    slideBackground: `url(${brandImage('verdance', 'menu-background')})`,
    emptyBackground: `url(${brandImage('verdance', 'empty')})`,
    coffeeBackground: `url(${brandImage('verdance', 'coffee')})`,
    docBackground: `url(${brandImage('verdance', 'document')})`,
  },
  pledge: {
    new_recruit_template: 'verdance-new-recruit',
    new_recruit_sms_override: 'Welcome to Verdance! Your pledge has been counted. Open the link to claim your account.',
    failed_recruit_template: 'verdance-failed-recruit',
    failed_recruit_sms_override: 'Thank you for your pledge! You can join us whenever you like.',
    already_recruit_template: 'verdance-already-recruit',
    already_recruit_sms_override: 'Thank you! Your pledge has been added to your existing Verdance account.',
    new_recruit_claim_reminder_template: 'verdance-claim-reminder',
    new_recruit_claim_reminder_two_template: 'verdance-claim-reminder-two',
  },
  slideMenu: {
    actionItems: true,
    mobilization: true,
    search: true,
    discover: true,
    footerText: 'common:global.patent_pending',
    showConnectionsIcon: true,
    showBookmarkIcon: true,
  },
  secondaryNavigation: navigation(
    ['groups', 'home', 'messages', 'discover', 'notifications', 'profile'],
    ['navigator', 'groups', 'home', 'messages', 'discover'],
  ),
}

export const productionVerdance: ConfigFile = {
  public: {
    ...verdance,
    configName: 'production-verdance',
    siteName: 'Verdance',
    metaInfo: metaInfo('Verdance', WHITELABEL_URL, 'verdance'),
    root_url: 'app.verdance.example',
    apiUrl: 'api.verdance.example',
    whitelabel_url: WHITELABEL_URL,
    deep_link_domains: ['https://app.verdance.example', `https://${WHITELABEL_URL}`],
    GATracking: accounts.analytics.verdance,
    filestack: { ...accounts.filestack, filePreview: true },
    stripe: accounts.stripe.live,
    ceramic: accounts.ceramic.production,
    appflow: accounts.liveUpdate('verdance', 'production-verdance', 'auto'),
    domainBranding: {
      verdance: { root_url: WHITELABEL_URL, ...branding },
      localhost: { root_url: WHITELABEL_URL, ...branding },
    },
  },
}

export const stagingVerdance: ConfigFile = {
  public: {
    ...verdance,
    configName: 'staging-verdance',
    siteName: 'Verdance - Staging',
    metaInfo: metaInfo('Verdance - Staging', 'staging.verdance.example', 'verdance'),
    root_url: 'staging.verdance.example',
    apiUrl: 'staging-api.verdance.example',
    deep_link_domains: ['https://staging.verdance.example'],
    eventTypes: EVENT_TYPES,
    stripe: accounts.stripe.test,
    ceramic: accounts.ceramic.staging,
    appflow: accounts.liveUpdate('verdance', 'staging-verdance', 'auto'),
    domainBranding: { localhost: { root_url: 'staging.verdance.example', ...branding } },
  },
}
