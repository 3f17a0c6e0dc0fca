import { describe, expect, it } from 'vitest'
import { CONFIG_FILES, checkConfig, chooseDeployment } from './chooseDeployment'

it.each([
  [undefined, 'development-local'],
  ['test', 'development-local'],
  ['Production', 'development-local'],
  ['toString', 'development-local'],
  ['staging', 'staging-quorvane'],
  ['verdance', 'production-verdance'],
  ['production-lmc', 'lmc'],
  ['tamberly', 'tamberly-sfl'],
])('the environment %s selects the configuration %s', (environment, name) => {
  expect(chooseDeployment(environment).name).toBe(name)
})

it.each(Object.entries(CONFIG_FILES))('the configuration %s is valid', (name, file) => {
  expect(checkConfig(name, file)).toHaveProperty('config')
})

it('the configuration of a self-hosted community contains no names, addresses or legal texts of other sites', () => {
  for (const environment of [undefined, 'tamberly']) {
    const { config } = chooseDeployment(environment, { name: 'Millbrook' }) as { config: { public: object } }
    expect(config.public).toMatchObject({ siteName: 'Millbrook', termsOfService: '', privacyPolicy: '', domainBranding: {} })
    expect(JSON.stringify(config)).not.toMatch(/example\/|@|"Quorvane"|patent/)
  }
  expect(chooseDeployment(undefined, { name: 'Millbrook', term: '' })).toMatchObject({ problems: expect.stringContaining('term') })
})

describe('validating a configuration', () => {
  const minimal = {
    configName: 'small',
    filestack: { api_key: '' },
    unsplash: { access_key: '' },
    Google: { Maps_API_Key: '' },
    privacyPolicy: '',
    termsOfService: '',
    companyAddress: '',
    pushSenderID: 1,
    pushLogo: '',
    locize: { projectId: '', referenceLng: 'en' },
    domainBranding: {},
  }
  const check = (change: object) => checkConfig('small', { public: { ...minimal, ...change }, email: 'x' })

  it('fills in defaults and removes unknown keys', () => {
    const { config } = check({ domainBranding: { site: { root_url: 'site.example', theme: {} } } }) as { config: { public: object } }
    expect(Object.keys(config)).toEqual(['public'])
    expect(config.public).toMatchObject({
      root_url: 'localhost:3000',
      apiUrl: 'localhost:4000',
      version: '3.8.6',
      brandColor1: '#0094f6',
      networkRootGroupIds: [],
      domainBranding: { site: { root_url: 'site.example' } },
    })
    expect(config.public).not.toHaveProperty('templatesUrl')
    expect(config.public).not.toHaveProperty('domainBranding.site.theme')
  })

  it.each([
    ['domainBranding', { domainBranding: undefined }],
    ['pushSenderID', { pushSenderID: '1' }],
    ['secondaryNavigation.items.desktop', { secondaryNavigation: { items: { mobile: [], desktop: ['myQuests'] } } }],
    ['firebaseConfig', { firebaseConfig: [{ hosts: [], config: {} }] }],
  ])('reports an invalid value for %s', (path, change) => {
    expect(check(change)).toMatchObject({ name: 'small', problems: expect.stringContaining(path) })
  })
})
