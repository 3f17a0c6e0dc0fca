import type { Page } from 'playwright-core'
import { AttachedBook, AttachedCard, AttachedChapter, AttachedLibrary, UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { CreateGroup } from 'qv-core/graphql/user/generated/mutations'
import { CurrentUser } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import { baseUrl, browserTest, logIn, sendQuery } from './browserTest'

const editor = { name: 'Ruth', email: 'ruth@greenvalley.example', password: 'Kingfisher-9' }

/** Creates a group's shelf with one book. */
async function openShelf(chapters: string[]) {
  const { createGroup } = await sendQuery(editor, CreateGroup, { input: { name: 'Harvest Fair', settings: { protectionLevel: 'public' } } })
  const shelf = createGroup!.shelf!.url!
  const { attachedBook } = await sendQuery(editor, AttachedBook, { parentUrl: shelf, title: 'The Contest', firstChapter: chapters[0] })
  const urls = [attachedBook!.children![0].url!]
  for (const title of chapters.slice(1)) {
    urls.push((await sendQuery(editor, AttachedChapter, { parentUrl: attachedBook!.url!, title })).attachedChapter!.url!)
  }
  return { shelf, urls }
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()
const post = (parentUrl: string, title: string) => sendQuery(editor, AttachedCard, { parentUrl, title, body: '', type: 'text' })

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

browserTest('a library can be renamed, and asks new users its sign-up question', async ({ open }) => {
  const { attachedLibrary } = await sendQuery(editor, AttachedLibrary, { title: 'Old Mill', protectionLevel: 'public' })
  const url = attachedLibrary!.url!
  const page = await open('/join')
  await logIn(page, editor)
  await page.goto(`${baseUrl}/admin`)
  await page.locator('.collection-card', { hasText: 'Old Mill' }).getByRole('button', { name: 'Menu' }).click()
  await page.getByText('Edit', { exact: true }).click()

  await page.getByRole('textbox', { name: 'Title' }).fill('New Mill')
  await page.getByRole('tab', { name: 'Settings' }).click()
  await press(page, 'Signup Forms')
  await press(page, 'Add a Question')
  await page.getByLabel('What would you like to ask?').fill('What do you grind?')
  const customSignupFields = [{ id: 'wheels', index: 0, type: 'shortanswer' as const, prompt: 'How many wheels?', showOnSignup: true }]
  await sendQuery(editor, UpdateCard, { cardUrl: url, customSignupFields })
  await page.getByRole('button', { name: 'Save' }).last().click()
  await page.getByRole('tab', { name: 'Settings' }).waitFor({ state: 'detached' })
  await page.locator('.collection-card').getByRole('link', { name: 'New Mill' }).last().click()
  await page.waitForURL(`${baseUrl}/library/${url}`)
  await page.getByRole('heading', { name: 'New Mill' }).waitFor()

  const email = `miller-${process.pid}@example.org`
  const visitor = await open(`/signup/${url}`)
  await press(visitor, 'Sign up with your email')
  await visitor.getByLabel('Email', { exact: true }).fill(email)
  for (const label of ['Password', 'Repeat password']) await visitor.getByLabel(label, { exact: true }).fill(editor.password)
  await press(visitor, 'Next')
  for (const label of ['First name', 'Last name', 'About you']) await visitor.getByLabel(label, { exact: true }).fill('Miller')
  await press(visitor, 'Next')
  await press(visitor, 'Skip')
  await visitor.getByRole('heading', { name: 'Optimization Questions' }).waitFor()
  await visitor.getByLabel('How many wheels?').waitFor()
  await visitor.getByLabel('What do you grind?').fill('Rye')
  await press(visitor, 'Next')
  await press(visitor, 'Next')
  for (const box of await visitor.getByRole('checkbox').all()) await box.click()
  await press(visitor, 'Sign up')
  await visitor.waitForURL(`${baseUrl}/dashboard`)
  const { currentUser } = await sendQuery({ ...editor, email }, CurrentUser, {})
  expect(currentUser?.profile?.customFields).toMatchObject([{ manager: 'library', values: [{ values: ['Rye'] }] }])
})
