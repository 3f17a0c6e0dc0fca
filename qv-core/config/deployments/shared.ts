import type { SecondaryNavigationItem } from '../schema'
import * as accounts from './accounts.ts'

export const OPTIONAL_POST_TYPES = ['creation', 'story', 'survey', 'rainbow_road']
export const EVENT_TYPES = ['event-group', 'event-listing']

export const brandImage = (brand: string, name: string) => `/images/brands/${brand}/${name}.svg`

export const brandLogos = (brand: string) => ({
  defaultLogoBackup: brandImage(brand, 'logo'),
  defaultLogoBackupWhite: brandImage(brand, 'logo-white'),
  defaultLogoBackupWhiteAlt: brandImage(brand, 'logo-white-alt'),
  defaultLogoBlack: brandImage(brand, 'logo-black'),
})

export const metaInfo = (
  title: string,
  host: string,
  brand = 'quorvane',
  description = 'Groups, books and conversations in one place.',
) => ({
  title,
  description,
  image: `https://${host}/images/brands/${brand}/share.jpg`,
  url: `https://${host}`,
})

const PHONE_ITEMS: SecondaryNavigationItem[] = ['navigator', 'groups', 'home', 'messages', 'notifications']

export const navigation = (
  desktop: Exclude<SecondaryNavigationItem, 'navigator' | 'myQuests'>[],
  mobile: SecondaryNavigationItem[] = PHONE_ITEMS,
) => ({ items: { mobile, desktop } })

/** Settings that all deployments share. */
export const sharedConfig = {
  filestack: accounts.filestack,
  unsplash: accounts.unsplash,
  Google: accounts.googleMaps,
  sentry: accounts.sentry,
  locize: accounts.locize,
  ...accounts.push,
  recommendationsMatchmakerWhitelist: [],
  bulkUserTemplate: '/templates/invite-members.csv',
  bulkGenerateUserTemplate: '/templates/create-users.csv',
}

export const mainTheme = {
  primaryColor: '#0094f6',
  primaryAccent: '#0094f61a',
  primaryShade: '#0076c5',
  thumbHighlight: '#ffffff',
  primaryHighlight: '#38b0ff',
  secondaryColor: '#7a0cff',
  slideBackground: `url(${brandImage('quorvane', 'menu-background')})`,
}

export const mainBrandColors = { brandColor1: '#0094f6', brandColor2: '#7a0cff' }

/** Cards on the main deployment's server that serve as templates. */
export const mainTemplates = {
  templatesUrl: 'quorvane-templates',
  defaultGroupChannelTemplateUrl: 'group-channel-template',
  defaultChannelTemplateUrl: 'channel-template',
}
