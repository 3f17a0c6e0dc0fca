import type { Locator, Page } from 'playwright-core'
import { AttachedBook, AttachedCard, UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { CardToEdit } from 'qv-core/graphql/card/generated/queries'
import { expect } from 'vitest'
import { baseUrl, browserTest, createGroup, errorMessage, publishPost, RUTH, sendQuery, signUp, uploadSlowly } from './browserTest'

/** Creates a chapter on a shelf of its own. */
async function openChapter() {
  const group = await createGroup('Bell Founders')
  const shelf = group.shelf!.url!
  const { attachedBook } = await sendQuery(RUTH, AttachedBook, { parentUrl: shelf, title: 'The Great Bell', firstChapter: 'Casting' })
  const chapter = attachedBook!.children![0].url!
  return { shelf, chapter, path: `/s/${shelf}/${attachedBook!.url}/${chapter}` }
}

const dialog = (page: Page) => page.getByRole('dialog')
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })
const save = (page: Page) => dialog(page).getByRole('button', { name: 'Save', exact: true }).first().click()

async function choose(page: Page, container: string, entry: string) {
  await page.locator(container).getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('menuitem', { name: entry, exact: true }).click()
}

const POST = '.content-card-container'

/** Makes an operation fail, with an error message from the server or without any response. */
const failOperation = (page: Page, operation: string, message?: string) =>
  page.route('**/graphql', (route) => {
    if (!route.request().postData()?.includes(operation)) return route.fallback()
    return message ? route.fulfill({ json: { errors: [{ message }] } }) : route.abort()
  })

browserTest('a new title appears in the feed once the server has saved it', async ({ openAs }) => {
  const { chapter, path } = await openChapter()
  await sendQuery(RUTH, AttachedCard, { parentUrl: chapter, title: 'The first stroke', body: 'At noon.', type: 'text' })
  const page = await openAs(RUTH, path)
  await choose(page, POST, 'Edit')
  const title = dialog(page).getByRole('textbox', { name: 'Edit Title...' })
  await title.fill('The second stroke')

  await failOperation(page, 'UpdateCard')
  await save(page)
  await errorMessage(dialog(page)).waitFor()
  await page.unroute('**/graphql')
  await failOperation(page, 'UpdateCard', 'The bell is being cast.')
  await save(page)
  await dialog(page).getByText('The bell is being cast.').waitFor()
  expect(await title.inputValue()).toBe('The second stroke')
  await heading(page, 'The first stroke').waitFor()

  await page.unroute('**/graphql')

  await dialog(page).getByRole('button', { name: 'Close' }).click()
  await page.locator('.confirmation-modal').getByRole('button', { name: 'Keep writing' }).click()
  await page.locator('.confirmation-modal').first().waitFor({ state: 'detached' })
  await save(page)
  await heading(page, 'The second stroke').waitFor()
  await dialog(page).waitFor({ state: 'detached' })
  await page.getByText('At noon.').waitFor()
})

browserTest("two people who edit a post at the same time keep each other's changes", async ({ openAs }) => {
  const { chapter, path } = await openChapter()
  const { attachedCard } = await sendQuery(RUTH, AttachedCard, {
    parentUrl: chapter,
    title: 'The first stroke',
    body: 'At noon.',
    type: 'text',
  })
  const { _id: cardID, url } = attachedCard!
  const page = await openAs(RUTH, path)
  await heading(page, 'The first stroke').waitFor()

  await sendQuery(RUTH, UpdateCard, { cardID, title: 'The second stroke' })
  await choose(page, POST, 'Edit')
  const title = dialog(page).getByRole('textbox', { name: 'Edit Title...' })
  await expect.poll(() => title.inputValue()).toBe('The second stroke')
  await sendQuery(RUTH, UpdateCard, { cardID, title: 'The third stroke' })
  await dialog(page).locator('[contenteditable]').fill('At midnight.')
  await save(page)
  await heading(page, 'The third stroke').waitFor()

  const { cardByUrl } = await sendQuery(RUTH, CardToEdit, { url: url! })
  expect(cardByUrl).toMatchObject({ title: 'The third stroke', body: 'At midnight.' })
})

browserTest('a post can be tagged and archived', async ({ openAs }) => {
  const { chapter, path } = await openChapter()
  await sendQuery(RUTH, AttachedCard, { parentUrl: chapter, title: 'Clay and hair', body: '', type: 'text' })
  const page = await openAs(RUTH, path)
  await choose(page, POST, 'Edit Tags')
  const name = dialog(page).getByRole('textbox', { name: 'Create New Tag...' })
  await name.fill('Bell metal')
  await failOperation(page, 'CreateTag')
  await page.keyboard.press('Enter')
  await dialog(page).getByText('There was an error').waitFor()
  expect(await name.inputValue()).toBe('Bell metal')
  await page.unroute('**/graphql')
  await page.keyboard.press('Enter')
  await dialog(page).getByText('Successfully created new tag!').waitFor()
  await dialog(page).getByRole('checkbox', { name: '#Bell metal', checked: false }).click()
  await dialog(page).getByRole('button', { name: 'Save Tags' }).click()
  await page.locator(POST).getByText('# Bell metal').waitFor()

  await failOperation(page, 'ArchiveCard')
  await choose(page, POST, 'Archive')
  await errorMessage(page).waitFor()
  await page.unroute('**/graphql')
  await choose(page, POST, 'Archive')
  await expect.poll(() => page.locator(`${POST}:not(.archived)`).count()).toBe(0)
})

/** Fields that must not change when only the title is edited. */
async function otherFields(cardUrl: string) {
  const { cardByUrl } = await sendQuery(RUTH, CardToEdit, { url: cardUrl })
  const { body, description, rankOrder, vote_settings, library_settings } = cardByUrl!
  const { protectionLevel, accessRoleWhitelist, cardAggregation } = library_settings!
  return { body, description, rankOrder, vote_settings, protectionLevel, accessRoleWhitelist, cardAggregation }
}

browserTest('a cancelled upload neither changes the picture nor closes a dialog', async ({ openAs }) => {
  const { chapter, path } = await openChapter()
  const page = await openAs(RUTH, path)
  await choose(page, '.chapter-browse-menu', 'Edit')
  const editor = page.locator('.edit-screen')
  await editor.getByRole('textbox').first().fill('Bell metal')
  const cover = editor.getByRole('button', { name: 'Edit Cover Image' })
  const picker = page.locator('.image-picker-wrapper')
  await cover.click()
  const release = await uploadSlowly(page, page.getByRole('button', { name: 'Upload New Image' }))
  // A late upload would close the reopened picker, or the editor.
  const isCancelled = page.waitForEvent('requestfailed', (request) => request.url().includes('/upload'))
  await page.keyboard.press('Escape')
  await picker.waitFor({ state: 'detached' })
  await isCancelled
  release()
  await cover.click()
  await picker.waitFor()
  await page.keyboard.press('Escape')
  await save(page)
  await dialog(page).first().waitFor({ state: 'detached' })
  const { cardByUrl } = await sendQuery(RUTH, CardToEdit, { url: chapter })
  expect(cardByUrl).toMatchObject({ title: 'Bell metal', media: null })
})

browserTest('renaming a channel keeps all its other settings', async ({ openAs }) => {
  const { chapter, path } = await openChapter()
  await sendQuery(RUTH, UpdateCard, {
    cardUrl: chapter,
    description: 'How bells are made',
    voteTypes: ['QUALITY'],
    protectionLevel: 'private',
    accessRoleWhitelist: ['admin'],
    cardAggregation: ['noticeboard'],
  })
  const before = await otherFields(chapter)
  const page = await openAs(RUTH, path)
  await choose(page, '.chapter-browse-menu', 'Edit')
  await dialog(page).getByRole('textbox', { name: 'Title', exact: true }).fill('Casting and tuning')
  await save(page)
  await heading(page, 'Casting and tuning').waitFor()
  await page.locator('.left-nav-wrapper').getByText('Casting and tuning').waitFor()

  expect(await otherFields(chapter)).toEqual(before)
})

browserTest('renaming a shelf keeps all its other settings', async ({ openAs }) => {
  const { shelf } = await openChapter()
  await sendQuery(RUTH, UpdateCard, { cardUrl: shelf, body: 'Bronze', description: 'Four parts of copper', protectionLevel: 'private' })
  const before = await otherFields(shelf)
  const page = await openAs(RUTH, `/s/${shelf}`)
  await choose(page, '.shelf-header', 'Edit')
  await dialog(page).getByRole('textbox', { name: 'Title', exact: true }).fill('The Foundry')
  await failOperation(page, 'UpdateCard')
  await save(page)
  await errorMessage(dialog(page)).waitFor()
  await page.unroute('**/graphql')
  await save(page)
  await heading(page, 'The Foundry').waitFor()

  expect(await otherFields(shelf)).toEqual(before)
})

browserTest('a suggested edit keeps its text after a reload or an error, and can then be sent', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const { url } = await publishPost(ada, { title: 'Soup on Friday', canMembersSuggestEdits: true })
  const page = await openAs(await signUp('Ben Carter'), `/c/${url}`)
  await choose(page, POST, 'Suggest Edit')
  const text = dialog(page).getByRole('textbox', { name: 'Enter your suggestion' })
  await text.fill('It is on Thursday.')
  page.on('dialog', (question) => question.accept())
  await page.reload()
  await expect.poll(() => text.inputValue()).toBe('It is on Thursday.')
  await failOperation(page, 'SubmitContentEditSuggestion')
  const send = dialog(page).getByRole('button', { name: 'Send Suggestion' })
  await send.click()
  await expect.poll(() => send.isEnabled()).toBe(true)
  expect(await text.inputValue()).toBe('It is on Thursday.')
  await page.unroute('**/graphql')
  await send.click()
  await page.getByText('Thank you! Your suggestion was sent successfully.').waitFor()
})

browserTest('text in a dialog is restored after a reload', async ({ openAs }) => {
  const { url } = await publishPost(await signUp('Ada Lund'), { title: 'Soup on Friday' })
  const page = await openAs(RUTH, '/home')
  page.on('dialog', (dialog) => dialog.accept())
  const channel = `${baseUrl}/s/harbour-commons/channels/a-name-for-the-ferry`
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  async function create(entry: string) {
    await page.goto(channel)
    await page.getByRole('link', { name: 'Harbour Commons' }).first().click()
    await page.getByRole('button', { name: 'Create', exact: true }).first().click()
    await page.getByRole('menuitem', { name: entry }).click()
  }
  async function enterNewEvent() {
    await create('Create Event Group')
    await page.locator('.event-form').getByLabel('Title').fill('Regatta')
  }
  const dialogs: [field: Locator, openDialog: () => Promise<void>][] = [
    [
      page.getByLabel('Prompt', { exact: true }),
      async () => {
        await page.goto(channel)
        await page.locator('.postbox').first().click()
        await press('Everything you can post')
        await press('Survey')
        // A click while the form still slides in would scroll it to another page.
        await page.getByRole('button', { name: 'Add Question' }).press('Enter')
      },
    ],
    [
      page.getByLabel('Reason'),
      async () => {
        await page.goto(`${baseUrl}/c/${url}`)
        await choose(page, POST, 'Report')
      },
    ],
    [page.locator('.new-from-template').getByLabel('Title'), () => create('Create Channel')],
    [page.locator('.new-from-template').getByLabel('Name'), () => create('Create Subgroup')],
    [
      page.getByLabel('Registration Title'),
      async () => {
        await enterNewEvent()
        await press('Settings')
      },
    ],
    [
      page.getByLabel('Short Bio'),
      async () => {
        await enterNewEvent()
        await press('Location*')
        await page.getByPlaceholder('Enter your location').fill('Kathmandu')
        await press('Kathmandu, Nepal')
        await page.getByPlaceholder('Enter your location').waitFor({ state: 'detached' })
        await press('New Session')
        await press('Create New Speaker')
      },
    ],
  ]
  for (const [field, openDialog] of dialogs) {
    await openDialog()
    await field.fill('Half a thought')
    await page.reload()
    await expect.poll(() => field.inputValue()).toBe('Half a thought')
    await page.evaluate(() => sessionStorage.clear())
  }
})
