import { describe, expect, it } from 'vitest'
import { type CONFIG_FILES, chooseDeployment } from './chooseDeployment'
import type { PublicConfig } from './schema'
import { brandConfig, brandLogos, defaultGroupCode, domainBranding, firebaseProject, rootRedirects, rootUrl } from './siteBranding'

const configOf = (name: keyof typeof CONFIG_FILES) => (chooseDeployment(name) as { config: { public: PublicConfig } }).config.public

const at = (host: string) => ({ host, isNative: false })
const inApp = (packageName: string) => ({ host: 'localhost', packageName, isNative: true })

const main = configOf('production-quorvane')
const verdance = configOf('production-verdance')

describe('a white-label site', () => {
  const site = at('www.lumencommons.example')

  it('has its own name, logos and start pages', () => {
    expect(brandConfig(main, site)).toMatchObject({ siteName: 'Lumen Commons', slideMenu: { search: false }, apiUrl: main.apiUrl })
    expect(rootUrl(main, site)).toBe('lumencommons.example')
    expect(rootRedirects(main, site)).toEqual({
      root_redirect: expect.stringMatching(/^\/g\/./),
      root_redirect_loggedin: '/dashboard',
    })
  })

  it('has another start page in its phone app', () => {
    expect(rootRedirects(main, inApp('org.lumencommons')).root_redirect).toBe('/signup')
  })
})

it('a site without an entry in domainBranding uses the settings of its deployment', () => {
  const site = at('elsewhere.example')
  expect(domainBranding(main, site)).toEqual({})
  expect(rootRedirects(main, site)).toEqual({ root_redirect: '/join', root_redirect_loggedin: '/home' })
  expect(rootUrl(verdance, site)).toBe(verdance.whitelabel_url)
  expect(rootUrl(main, site)).toBe(main.root_url)
  expect(defaultGroupCode(configOf('lmc'), at('lumencommons.example'))).toBe('LMCOM')
})

it('if two entries of domainBranding match a site, their settings are merged, and the later entry wins', () => {
  const config = {
    ...main,
    domainBranding: {
      one: { root_url: 'a', siteName: 'One', defaultLogoBackup: 'one.svg' },
      two: { root_url: 'b', siteName: 'Two' },
    },
  }
  expect(brandConfig(config, at('one.two'))).toMatchObject({ siteName: 'Two', defaultLogoBackup: 'one.svg' })
  expect(brandLogos(config, at('one.two'))).toEqual(['one.svg', main.defaultLogoBackupWhite, main.defaultLogoBackupWhiteAlt, ''])
})

it('the Firebase project for push notifications is selected by host or phone app', () => {
  const project = {
    ...main,
    firebaseConfig: [
      { hosts: ['quorvane', 'localhost'], appId: 'app.main', config: { appId: 'main' } },
      { hosts: ['lumencommons'], appId: 'app.lumen', config: { appId: 'lumen' } },
    ],
  } as unknown as PublicConfig
  expect(firebaseProject(project, at('app.quorvane.example'))?.appId).toBe('main')
  expect(firebaseProject(project, inApp('app.lumen'))?.appId).toBe('lumen')
  expect(firebaseProject(project, at('elsewhere'))).toBeUndefined()
})
