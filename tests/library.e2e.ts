import type { Page } from 'playwright-core'
import { AttachedBook, AttachedCard, AttachedChapter, AttachedLibrary, UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { CurrentUser } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import { baseUrl, browserTest, button, createGroup, RUTH, sendQuery } from './browserTest'

/** Creates a group's shelf with one book. */
async function openShelf(chapters: string[]) {
  const group = await createGroup('Harvest Fair')
  const shelf = group.shelf!.url!
  const { attachedBook } = await sendQuery(RUTH, AttachedBook, { parentUrl: shelf, title: 'The Contest', firstChapter: chapters[0] })
  const urls = [attachedBook!.children![0].url!]
  for (const title of chapters.slice(1)) {
    urls.push((await sendQuery(RUTH, AttachedChapter, { parentUrl: attachedBook!.url!, title })).attachedChapter!.url!)
  }
  return { shelf, urls }
}

/** Buttons of an open dialog come after those of the page. */
const pressLast = (page: Page, name: string) => button(page, name).last().click()
const post = (parentUrl: string, title: string) => sendQuery(RUTH, AttachedCard, { parentUrl, title, body: '', type: 'text' })

browserTest('the leaderboard of a shelf updates live while others post', async ({ open }) => {
  const { shelf, urls } = await openShelf(['Rules', 'Loaf', 'Carrot', 'Neighbour', 'Repair', 'Poem'])
  const page = await open(`/bigscreen/${shelf}`)
  const columns = page.locator('.leaderboard-column')
  await columns.first().waitFor()
  expect(await columns.locator('h2').allTextContents()).toEqual(['Loaf', 'Carrot', 'Neighbour', 'Repair'])

  await post(urls[1], 'Maple rye')
  await columns.first().getByText('Maple rye').waitFor()

  const fullScreen = await open(`/fs/${shelf}`)
  const titles = fullScreen.locator('.leaderboard-column > h2')
  await fullScreen.getByText('Maple rye').waitFor()
  const forward = fullScreen.getByRole('button', { name: 'Next chapters' })
  await forward.click()
  await forward.click()
  await forward.waitFor({ state: 'detached' })
  expect(await titles.allTextContents()).toEqual(['Carrot', 'Neighbour', 'Repair', 'Poem'])
})

browserTest('a library can be renamed, and asks new users its sign-up question', async ({ open, openAs }) => {
  const { attachedLibrary } = await sendQuery(RUTH, AttachedLibrary, { title: 'Old Mill', protectionLevel: 'public' })
  const url = attachedLibrary!.url!
  const page = await openAs(RUTH, '/admin')
  await page.locator('.collection-card', { hasText: 'Old Mill' }).getByRole('button', { name: 'Menu' }).click()
  await page.getByText('Edit', { exact: true }).click()

  await page.getByRole('textbox', { name: 'Title' }).fill('New Mill')
  await page.getByRole('tab', { name: 'Settings' }).click()
  await pressLast(page, 'Signup Forms')
  await pressLast(page, 'Add a Question')
  await page.getByLabel('What would you like to ask?').fill('What do you grind?')
  const customSignupFields = [{ id: 'wheels', index: 0, type: 'shortanswer' as const, prompt: 'How many wheels?', showOnSignup: true }]
  await sendQuery(RUTH, UpdateCard, { cardUrl: url, customSignupFields })
  await page.getByRole('button', { name: 'Save' }).last().click()
  await page.getByRole('tab', { name: 'Settings' }).waitFor({ state: 'detached' })
  await page.locator('.collection-card').getByRole('link', { name: 'New Mill' }).last().click()
  await page.waitForURL(`${baseUrl}/library/${url}`)
  await page.getByRole('heading', { name: 'New Mill' }).waitFor()

  const email = `miller-${process.pid}@example.org`
  const visitor = await open(`/signup/${url}`)
  await pressLast(visitor, 'Sign up with your email')
  await visitor.getByLabel('Email', { exact: true }).fill(email)
  for (const label of ['Password', 'Repeat password']) await visitor.getByLabel(label, { exact: true }).fill(RUTH.password)
  await pressLast(visitor, 'Next')
  for (const label of ['First name', 'Last name', 'About you']) await visitor.getByLabel(label, { exact: true }).fill('Miller')
  await pressLast(visitor, 'Next')
  await pressLast(visitor, 'Skip')
  await visitor.getByRole('heading', { name: 'Optimization Questions' }).waitFor()
  await visitor.getByLabel('How many wheels?').waitFor()
  await visitor.getByLabel('What do you grind?').fill('Rye')
  await pressLast(visitor, 'Next')
  await pressLast(visitor, 'Next')
  for (const box of await visitor.getByRole('checkbox').all()) await box.click()
  await pressLast(visitor, 'Sign up')
  await visitor.waitForURL(`${baseUrl}/dashboard`)
  const { currentUser } = await sendQuery({ ...RUTH, email }, CurrentUser, {})
  expect(currentUser?.profile?.customFields).toMatchObject([{ manager: 'library', values: [{ values: ['Rye'] }] }])
})
