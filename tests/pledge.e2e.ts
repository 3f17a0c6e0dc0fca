import { baseUrl, browserTest, PHONE, samplePerson } from './browserTest'

browserTest('a user marks a task of a pledge as done, adds a note and deletes it, and everybody sees the new count', async ({ openAs }) => {
  const page = await openAs(samplePerson('Noor Haddad'), '/c/half-an-hour', PHONE)
  await page.getByRole('button', { name: '4 taking part' }).waitFor()
  const bag = page.getByRole('listitem').filter({ hasText: 'I filled a bag' })
  await bag.getByRole('button', { name: 'Mark Done' }).click()
  await bag.getByRole('status').getByText('1').waitFor()

  const other = await openAs(samplePerson('Alma Moreau'), '/c/half-an-hour')
  await other.getByRole('button', { name: '5 taking part' }).waitFor()

  const tree = page.getByRole('listitem').filter({ hasText: 'I looked after a young tree' })
  await tree.getByRole('button', { name: 'Add Note' }).click()
  await page.getByRole('textbox').fill('Nine leaves.')
  await page.getByRole('button', { name: 'Send' }).click()
  await tree.getByRole('button', { name: 'History' }).click()
  const history = page.getByRole('dialog')
  await history.getByText('Nine leaves.').waitFor()
  await history.getByRole('listitem').getByRole('button').click()
  await page.getByText('Delete', { exact: true }).click()
  await history.getByText('Nothing here yet').waitFor()
  await page.keyboard.press('Escape')
  await tree.getByRole('status').getByText('0').waitFor()

  // The group's admins see the same numbers.
  await page.goto(`${baseUrl}/admin`)
  const numbers = page.locator('.pledge-statistics', { hasText: 'Half an hour for the river' })
  const count = (name: string) => numbers.locator('dl > div', { hasText: name }).locator('dd')
  await count('Members').getByText('5').waitFor()
  await numbers.getByRole('button', { name: 'Today' }).click()
  await count('Members').getByText('1').waitFor()
  await numbers.getByRole('button', { name: 'Only me' }).click()
  await count('Members').waitFor({ state: 'detached' })
  await count('Times done').getByText('1').waitFor()
})
