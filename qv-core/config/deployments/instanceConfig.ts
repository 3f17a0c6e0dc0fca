import { z } from 'zod'
import type { ConfigFile } from '../schema'
import { metaInfo } from './shared.ts'

const colour = z.string().regex(/^#[0-9a-f]{6}$/i, 'must be a colour such as #2e7d5b')

/** The schema of `town.json`, with which operators configure a self-hosted community. See docs/operating.md. */
export const INSTANCE_CONFIG = z.strictObject({
  name: z.string().min(1),
  icon: z.string().optional(),
  colours: z.tuple([colour, colour]).default(['#0094f6', '#7a0cff']),
  terms: z.string().default(''),
  policy: z.string().default(''),
  paymentKey: z.string().default(''),
})

/** Generated from the name, icon and colours during the build. */
export const instancePicture = (name: string) => `/images/town/${name}`

/** Turns a deployment into a self-hosted community: removes all links to our sites and uses the API of the server that serves the page. */
export const withInstanceConfig = (
  { public: config }: ConfigFile,
  { name, colours, terms, policy, paymentKey }: z.infer<typeof INSTANCE_CONFIG>,
): ConfigFile => ({
  public: {
    ...config,
    root_url: 'localhost:3000',
    apiUrl: 'localhost:4000',
    whitelabel_url: undefined,
    deep_link_domains: undefined,
    domainBranding: {},
    siteName: name,
    copyright: name,
    companyAddress: name,
    metaInfo: { ...metaInfo(name, 'localhost:3000'), image: instancePicture('share.png') },
    favicon: instancePicture('icon.png'),
    defaultLogoBackup: instancePicture('logo.svg'),
    defaultLogoBackupWhite: instancePicture('logo-white.svg'),
    defaultLogoBackupWhiteAlt: instancePicture('icon.png'),
    defaultLogoBlack: instancePicture('logo-black.svg'),
    termsOfService: terms,
    privacyPolicy: policy,
    brandColor1: colours[0],
    brandColor2: colours[1],
    theme: {
      primaryColor: colours[0],
      secondaryColor: colours[1],
      emptyBackground: `url(${instancePicture('empty.svg')})`,
      coffeeBackground: `url(${instancePicture('coffee.svg')})`,
      docBackground: `url(${instancePicture('document.svg')})`,
    },
    stripe: { client_api_key: paymentKey },
    slideMenu: { ...config.slideMenu, footerText: undefined },
    homeButton: undefined,
    userSnap: false,
    userSnapTesterEmails: [],
  },
})
