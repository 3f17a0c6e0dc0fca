import { afterEach, expect, it, vi } from 'vitest'
import { chooseDeployment } from './chooseDeployment'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.resetModules()
})

const startWith = (deployment: object) => {
  vi.stubGlobal('__DEPLOYMENT__', deployment)
  return import('./appConfig')
}

it('an invalid configuration stops the client when it starts, and is logged', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  await expect(startWith({ name: 'broken', problems: 'companyAddress is missing' })).rejects.toThrow('companyAddress is missing')
  expect(error).toHaveBeenCalledWith('Invalid config file!', 'broken')
})

it.each([
  ['a developer', 'development-local', 'http://localhost:4000', 'localhost:4000', 'localhost:4000'],
  ['a visitor of a self-hosted instance', 'development-local', 'https://town.example', 'town.example', 'town.example'],
  ['a developer who runs another deployment', 'production-verdance', 'http://localhost:4000', 'localhost:4000', 'localhost:4000'],
  ['a visitor', 'production-verdance', 'https://app.verdance.example', 'app.verdance.example', 'api.verdance.example'],
  ['the mobile app', 'production-verdance', 'http://localhost', 'app.verdance.example', 'api.verdance.example'],
])('%s gets the right hosts of the site and the API', async (_, name, page, root_url, apiUrl) => {
  vi.stubGlobal('location', new URL(page))
  const { APP_CONFIG } = await startWith(chooseDeployment(name))
  expect(APP_CONFIG.public).toMatchObject({ root_url, apiUrl })
  // Shared links use HTTPS, except on a developer's machine.
  const { getShareUrl } = await import('./brandedConfig')
  expect(getShareUrl('/g/1')).toMatch(root_url.startsWith('localhost') ? /^http:/ : /^https:/)
})
