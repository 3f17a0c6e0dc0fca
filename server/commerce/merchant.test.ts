import {
  CreateCustomerOrder,
  CreateStripeConnectedAccount,
  GenerateConnectedAccountLoginLink,
} from 'qv-core/graphql/user/generated/mutations'
import { GetEventGroup } from 'qv-core/graphql/user/generated/queries'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startServer } from '../http/server'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { groups, memberships, pairId, users } from '../store/records'
import { ask } from '../testing/api'
import { products } from './product'
import { setProducts } from './products'
import { saleStatusOf } from './saleStatus'

let server: Awaited<ReturnType<typeof startServer>>

beforeAll(async () => {
  openDatabase(':memory:')
  users.insert({ _id: 'anna', type: 'normal', profile: { full_name: 'anna' }, created: 0 })
  groups.insert({ _id: 'g', username: 'g', profile: { full_name: '<b>Club' }, settings: {}, shelf: null, created: 0, active: 0 })
  memberships.insert({ _id: pairId('g', 'anna'), group: 'g', user: 'anna', standing: 'admin', since: 0 })
  server = await startServer(0)
})
afterAll(() => server.stop())

test('a group can sell once its merchant account is complete', async () => {
  const group = groups.get('g')!
  setProducts(users.get('anna')!, group, [{ name: 'Month', price: 1000, type: 'GROUP_SUBSCRIPTION' }])
  const login = () => ask('anna', GenerateConnectedAccountLoginLink, { groupId: 'g' })
  await expect(login()).rejects.toThrow('set up the merchant account')

  const { onboardGroupConnectedAccount: link } = await ask('anna', CreateStripeConnectedAccount, {
    input: { groupId: 'g', country: 'US' },
    host: 'evil.example',
  })
  expect(link!.url).toMatch(/^http:\/\/localhost:/)
  const visit = (address: string, method = 'GET') =>
    fetch(`http://localhost:${server.port}${new URL(address).pathname}${new URL(address).search}`, { method, redirect: 'manual' })
  expect(await (await visit(link!.url!)).text()).toContain('&#60;b&#62;Club')
  expect((await visit(link!.url!, 'POST')).headers.get('location')).toMatch(/\/g\/g\?success=true$/)
  expect(saleStatusOf(undefined, group).isSelling).toBe(false)
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * 60 * 60_000)
  expect((await visit(`${link!.url}?complete`, 'POST')).headers.get('location')).toMatch(/\/g\/g\?refresh=true$/)
  vi.restoreAllMocks()
  expect(saleStatusOf(undefined, group).isSelling).toBe(false)
  expect((await visit(`${link!.url}?complete`, 'POST')).headers.get('location')).toMatch(/\/g\/g\?success=true$/)
  expect(saleStatusOf(undefined, group).isSelling).toBe(true)

  const { url } = (await login()).generateConnectedAccountLoginLink!
  expect(await (await visit(url!)).text()).toContain('It has received $0.00.')
})

test('a public instance without a payment service account sells nothing, and tells admins why', async () => {
  const { rootUrl } = settings
  settings.rootUrl = 'https://town.example'
  const purchaseRequests = [{ productId: products.list()[0]!._id, quantity: 1 }]
  await expect(ask('anna', CreateCustomerOrder, { input: { purchaseRequests } })).rejects.toThrow('sells nothing at the moment')
  const { groupById } = await ask('anna', GetEventGroup, { _id: 'g' })
  expect(groupById!.paymentSettings!.closedBecause).toContain('no account with a payment service')
  await expect(ask('anna', CreateStripeConnectedAccount, { input: { groupId: 'g', country: 'US' } })).rejects.toThrow('no account')
  for (const path of ['token', 'confirm'])
    expect((await fetch(`http://localhost:${server.port}/api/payments/${path}`, { method: 'POST', body: '{}' })).status).toBe(404)
  settings.rootUrl = rootUrl
})
