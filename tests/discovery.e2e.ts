import { expect } from 'vitest'
import { baseUrl, browserTest, DESKTOP, logIn, type Person, PHONE } from './browserTest'

const RUTH: Person = { name: 'Ruth Okafor', email: 'ruth@greenvalley.example', password: 'Kingfisher-9' }

browserTest.for([{ size: DESKTOP }, { size: PHONE }])(
  'finds people by name, by connection and by matching interests, $size.width px wide',
  async ({ size }, { open }) => {
    const page = await open('/join', size)
    await logIn(page, RUTH)
    await page.goto(`${baseUrl}/discover`)
    const row = (name: string) => page.getByRole('listitem').filter({ hasText: name })
    // Other tests have created more people, so there is no telling who is on the first page.
    const others = page.getByRole('listitem').filter({ hasNotText: 'Lena Fischer' })
    await others.nth(3).waitFor()

    const asked = new Set<string>()
    page.on('request', (request) => {
      const body = request.url().endsWith('/graphql') && request.postDataJSON()
      if (body?.operationName === 'MyCommunity' && body.variables.searchQuery) asked.add(body.variables.searchQuery)
    })
    await page.getByRole('textbox', { name: 'Search...' }).pressSequentially('lena', { delay: 60 })
    await row('Lena Fischer').waitFor()
    await expect.poll(() => others.count()).toBe(0)
    expect([...asked]).toEqual(['lena'])

    await page.getByRole('button', { name: 'Clear' }).click()
    await page.getByRole('button', { name: 'Discover', exact: true }).last().click()
    await page.getByText('matched for').first().waitFor()

    await page.route('**/graphql', (route) =>
      route.request().postData()?.includes('"followers"') ? route.fulfill({ status: 500, body: '' }) : route.continue(),
    )
    await page.getByRole('button', { name: 'Filters' }).click()
    await page.getByRole('link', { name: 'My followers' }).click()
    await page.getByRole('button', { name: 'Back' }).last().click()
    await page.getByText('This could not be loaded').waitFor()
    await page.unroute('**/graphql')
    await page.getByRole('button', { name: 'Try again' }).click()
    await page.getByRole('heading', { name: 'My followers' }).waitFor()
    await page.getByText('This could not be loaded').waitFor({ state: 'detached' })
  },
)
