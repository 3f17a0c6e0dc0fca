import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { baseUrl, browserTest, PHONE, RUTH, signUp, waitForMessage } from './browserTest'

async function upload(page: Page, rows: string[]) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Bulk Upload Users' }).click()
  await (await chooser).setFiles({ name: 'people.csv', mimeType: 'text/csv', buffer: Buffer.from(rows.join('\r\n')) })
}

browserTest('importing accounts from a file creates each account only once', async ({ open, openAs }) => {
  const page = await openAs(RUTH, '/admin')
  const email = `zofia-${process.pid}@example.org`
  const rows = ['Name;Email', `Zofia Łęcka;${email}`, '', 'Somebody;nobody']
  await upload(page, rows)
  await page.getByText('New accounts: 1. Rows skipped: 1.').waitFor()
  await page.getByText('4: Somebody, nobody').waitFor()
  await upload(page, rows)
  await page.getByText('New accounts: 0. Rows skipped: 2.').waitFor()

  const invited = await open((await waitForMessage(email, /href="([^"]+)/)).replace(baseUrl, ''), PHONE)
  await expect.poll(() => invited.getByLabel('Email', { exact: true }).inputValue()).toBe(email)
})

browserTest('a report covers the selected books of a shelf', async ({ openAs }) => {
  const page = await openAs(RUTH, '/admin')
  await page.getByRole('button', { name: 'New report' }).click()
  await page.getByLabel('Title').fill('Only the welcome')
  await page.getByRole('searchbox').fill('Reading')
  await page.getByRole('dialog').getByText('The Reading Room').click()
  await page.getByRole('button', { name: 'Welcome aboard' }).click()
  await page.getByRole('button', { name: 'Generate' }).click()
  const file = await page.getByRole('link', { name: /^Only the welcome/ }).getAttribute('href')
  const [, ...rows] = (await (await fetch(new URL(file!, baseUrl))).text()).trim().split('\n')
  expect(new Set(rows.map((row) => row.split(',')[0]))).toEqual(new Set(['"Welcome aboard"']))
})

browserTest('only admins see the weekly statistics of their group', async ({ openAs }) => {
  const page = await openAs(RUTH, '/dashboard/analytics', PHONE)
  await page.getByRole('button', { name: 'Member Engagement' }).click()
  const votes = page.locator('.engagement-tile', { hasText: 'Votes' })
  await votes.getByText('All Time').waitFor()
  await page.getByRole('combobox', { name: 'Time' }).selectOption('Last Week')
  await votes.getByText('Last Week').waitFor()
  const count = await votes.locator('.engagement-tile-count').innerText()
  await votes.click()
  await page.locator('.engagement-list-count', { hasText: count }).waitFor()

  const member = await openAs(await signUp('Ines Lopes'), '/dashboard/analytics')
  await member.getByRole('link', { name: 'Messages' }).waitFor()
  await expect.poll(() => member.getByRole('button', { name: 'Member Engagement' }).count()).toBe(0)
})
