// @vitest-environment happy-dom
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

it('stops the start when the configuration is wrong, and says so', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  await expect(startWith({ name: 'broken', problems: 'companyAddress is missing' })).rejects.toThrow('companyAddress is missing')
  expect(error).toHaveBeenCalledWith('Invalid config file!', 'broken')
})

it.each([
  ['development-local', location.host, location.host],
  ['production-verdance', 'app.verdance.example', 'api.verdance.example'],
])('%s finds its site and server', async (name, root_url, apiUrl) => {
  const { APP_CONFIG } = await startWith(chooseDeployment(name))
  expect(APP_CONFIG.public).toMatchObject({ root_url, apiUrl })
})
