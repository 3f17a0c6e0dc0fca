import { expect } from 'vitest'
import { browserTest, DESKTOP, PHONE, RUTH, typeFast } from './browserTest'

browserTest.for([{ size: DESKTOP }, { size: PHONE }])(
  'in a window of $size.width px, people are found by name, by connection and by matching interests',
  async ({ size }, { openAs }) => {
    const page = await openAs(RUTH, '/discover', size)
    const row = (name: string) => page.getByRole('listitem').filter({ hasText: name })
    // Other tests have created more people, so there is no telling who is on the first page.
    const others = page.getByRole('listitem').filter({ hasNotText: 'Lena Fischer' })
    await others.nth(3).waitFor()

    const searches = new Set<string>()
    page.on('request', (request) => {
      const body = request.url().endsWith('/graphql') && request.postDataJSON()
      if (body?.operationName === 'MyCommunity' && body.variables.searchQuery) searches.add(body.variables.searchQuery)
    })
    await typeFast(page.getByRole('textbox', { name: 'Search...' }), 'lena')
    await row('Lena Fischer').waitFor()
    await expect.poll(() => others.count()).toBe(0)
    expect([...searches]).toEqual(['lena'])

    await page.getByRole('button', { name: 'Clear' }).click()
    // Otherwise a phone's keyboard would close.
    await page.locator('[name=Search]:focus').waitFor()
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
