import { z } from 'zod'

// The settings and feature flags of a deployment. Runs only during the build and in tests: the browser code imports nothing but types from
// here.

const text = z.string()
const texts = z.array(text)
const toggle = z.boolean()

const MetaInfo = z.object({ title: text.optional(), description: text.optional(), image: text.optional(), url: text.optional() })

const FirebaseConfig = z.object({
  apiKey: text,
  authDomain: text,
  databaseURL: text,
  projectId: text,
  storageBucket: text,
  messagingSenderId: text,
  appId: text,
  measurementId: text,
})

const SlideMenuConfig = z.object({
  search: toggle.optional(),
  actionItems: toggle.optional(),
  mobilization: toggle.optional(),
  filterNewsfeed: toggle.optional(),
  discover: toggle.optional(),
  rainbowRoad: toggle.optional(),
  footerText: text.optional(),
  showConnectionsIcon: toggle.optional(),
  showBookmarkIcon: toggle.optional(),
})

const DESKTOP_ITEMS = [
  'groups',
  'home',
  'messages',
  'discover',
  'search',
  'notifications',
  'profile',
  'treasures',
  'simpleProfile',
] as const

const SecondaryNavigationConfig = z.object({
  items: z.object({
    mobile: z.array(z.enum(['navigator', 'myQuests', ...DESKTOP_ITEMS])),
    desktop: z.array(z.enum(DESKTOP_ITEMS)),
  }),
})

const Analytics = z.object({ GA_ID: text })

/** Settings that a white-label site can override. */
const DomainBrandingEntry = z.object({
  root_url: text,
  siteName: text.optional(),
  emailFrom: text.optional(),
  GATracking: Analytics.optional(),
  metaInfo: MetaInfo.optional(),
  defaultLogoBackup: text.optional(),
  defaultLogoBackupWhite: text.optional(),
  defaultLogoBackupWhiteAlt: text.optional(),
  defaultLogoBlack: text.optional(),
  privacyPolicy: text.optional(),
  termsOfService: text.optional(),
  signupToggles: z.object({ hidePrivacyStep: toggle.optional(), hideAgeConsent: toggle.optional() }).optional(),
  brandColor1: text.optional(),
  brandColor2: text.optional(),
  copyright: text.optional(),
  companyAddress: text.optional(),
  defaultGroupCode: text.optional(),
  defaultCoverPhoto: text.optional(),
  disableServiceWorker: toggle.optional(),
  optionalPostTypes: texts.optional(),
  eventTypes: texts.optional(),
  htmlHeader: texts.optional(),
  favicon: text.optional(),
  root_redirect: text.optional(),
  root_redirect_native: text.optional(),
  root_redirect_loggedin: text.optional(),
  slideMenu: SlideMenuConfig.optional(),
  secondaryNavigation: SecondaryNavigationConfig.optional(),
  customErrorMessages: z.object({ signupEmailAlreadyExists: text.optional(), signupPhoneAlreadyExists: text.optional() }).optional(),
  disablePersistedCache: toggle.optional(),
})

const PublicConfig = z.object({
  root_url: text.default('localhost:3000'),
  apiUrl: text.default('localhost:4000'),
  whitelabel_url: text.optional(),
  deep_link_domains: texts.optional(),
  optionalPostTypes: texts.optional(),
  eventTypes: texts.optional(),
  siteName: text.optional(),
  emailFrom: text.optional(),
  favicon: text.optional(),
  configName: text,
  metaInfo: MetaInfo.optional(),
  version: text.default('3.8.6'),
  copyright: text.default('Quorvane'),
  filestack: z.object({ api_key: text, filePreview: toggle.optional() }),
  unsplash: z.object({ access_key: text }),
  GATracking: Analytics.optional(),
  Google: z.object({ Maps_API_Key: text }),
  sentry: z.object({ dsn: text }).optional(),
  userflow: z.object({ api_key: text }).optional(),
  showGettingStarted: toggle.optional(),
  firebaseConfig: z.union([FirebaseConfig, z.array(z.object({ hosts: texts, appId: text, config: FirebaseConfig }))]).optional(),
  torus: z.object({ verifier: text, proxyContactAddress: text.optional(), network: text }).optional(),
  stripe: z.object({ client_api_key: text }).optional(),
  defaultMembershipUrl: text.optional(),
  defaultJoinInstructions: text.optional(),
  defaultGroupCodePlaceholder: text.optional(),
  defaultGroupCode: text.optional(),
  defaultCoverPhoto: text.optional(),
  restrictSignupToDefaultMembership: toggle.optional(),
  disableInlinePrefilledSignupLink: toggle.optional(),
  privacyPolicy: text,
  termsOfService: text,
  templatesUrl: text.optional(),
  userGuide: text.optional(),
  defaultGroupChannelTemplateUrl: text.optional(),
  defaultChannelTemplateUrl: text.optional(),
  allowBlankBookCreation: toggle.optional(),
  defaultLogoBackup: text.optional(),
  defaultLogoBackupWhite: text.optional(),
  defaultLogoBackupWhiteAlt: text.optional(),
  defaultLogoBlack: text.optional(),
  homeButton: z.object({ picture: text, title: text, groupId: text }).optional(),
  secondaryNavigation: SecondaryNavigationConfig.optional(),
  pushSenderID: z.number(),
  pushLogo: text,
  recommendationsMatchmakerWhitelist: texts.optional(),
  /** Absolute URLs of external tools that the client shows in an iframe. */
  embeddedToolUrls: texts.default([]),
  userSnap: toggle.optional(),
  userSnapOverrideSrc: text.optional(),
  userSnapTesterEmails: texts.optional(),
  bulkUserTemplate: text.default('/templates/invite-members.csv'),
  bulkGenerateUserTemplate: text.default('/templates/create-users.csv'),
  /** Both brand colours have no effect on pages, which take their colours from `theme`. */
  brandColor1: text.default('#0094f6'),
  brandColor2: text.default('#7a0cff'),
  theme: z
    .object({
      primaryColor: text.optional(),
      primaryAccent: text.optional(),
      primaryShade: text.optional(),
      primaryHighlight: text.optional(),
      secondaryColor: text.optional(),
      slideBackground: text.optional(),
      thumbHighlight: text.optional(),
      emptyBackground: text.optional(),
      coffeeBackground: text.optional(),
      docBackground: text.optional(),
    })
    .optional(),
  htmlHeader: texts.optional(),
  companyAddress: text,
  pwaServiceWorker: text.optional(),
  pledge: z
    .object({
      new_recruit_template: text.optional(),
      new_recruit_sms_override: text.optional(),
      failed_recruit_template: text.optional(),
      failed_recruit_sms_override: text.optional(),
      already_recruit_template: text.optional(),
      already_recruit_sms_override: text.optional(),
      new_recruit_claim_reminder_template: text.optional(),
      new_recruit_claim_reminder_two_template: text.optional(),
    })
    .optional(),
  allowAnonymousSignups: toggle.optional(),
  main_quest_url: text.optional(),
  networkRootGroupIds: texts.default([]),
  domainBranding: z.record(text, DomainBrandingEntry),
  slideMenu: SlideMenuConfig.optional(),
  root_redirect: text.optional(),
  root_redirect_native: text.optional(),
  root_redirect_loggedin: text.optional(),
  private_route_redirect: text.optional(),
  logout_redirect: text.optional(),
  locize: z.object({ projectId: text, referenceLng: text }),
  ceramic: z
    .object({
      nodeEndpointUrl: text.optional(),
      contentFamily: text.optional(),
      definitions: z.object({ MyVerifiableCredentials: text.optional() }).optional(),
      schemas: z.object({ AchievementVerifiableCredential: text.optional(), VerifiableCredentialsList: text.optional() }).optional(),
    })
    .optional(),
  appflow: z
    .object({
      liveUpdate: z
        .object({
          appId: text.optional(),
          channel: text.optional(),
          debug: toggle.optional(),
          updateMethod: z.enum(['none', 'auto', 'background']).optional(),
        })
        .optional(),
    })
    .optional(),
  awsMetrics: z.object({ namespace: text }).optional(),
})

export const CONFIG_SCHEMA = z.object({ public: PublicConfig })

/** The configuration as written in a deployment file, before defaults are applied. */
export type ConfigFile = z.input<typeof CONFIG_SCHEMA>
export type AppConfig = z.infer<typeof CONFIG_SCHEMA>
export type PublicConfig = AppConfig['public']
export type DomainBrandingEntry = z.infer<typeof DomainBrandingEntry>
export type FirebaseConfig = z.infer<typeof FirebaseConfig>
export type SecondaryNavigationItem = z.infer<typeof SecondaryNavigationConfig>['items']['mobile'][number]
