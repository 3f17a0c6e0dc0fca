import type { Locator, Page } from 'playwright-core'
import { AttachedBook, AttachedCard, AttachedChapter, UpdateCard, UpdateCardRankOrder } from 'qv-core/graphql/card/generated/mutations'
import type { GroupSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  createGroup,
  errorMessage,
  leaveWindowForMinute,
  PHONE,
  RUTH,
  recordResponses,
  sendQuery,
  signUp,
} from './browserTest'

/** Creates a group whose shelf has a book with these chapters. */
async function openLibrary(chapters: string[], title = 'The Great Bell', settings: GroupSettingsInput = { protectionLevel: 'public' }) {
  const group = await createGroup('Bell Founders', settings)
  const shelf = group.shelf!.url!
  const { attachedBook } = await sendQuery(RUTH, AttachedBook, { parentUrl: shelf, title, firstChapter: chapters[0] })
  const book = attachedBook!.url!
  const urls = [attachedBook!.children![0].url!]
  for (const title of chapters.slice(1)) {
    const { attachedChapter } = await sendQuery(RUTH, AttachedChapter, { parentUrl: book, title })
    urls.push(attachedChapter!.url!)
  }
  return { shelf, book, chapters: urls, group: group._id }
}

const post = (parentUrl: string, title: string) => sendQuery(RUTH, AttachedCard, { parentUrl, title, body: '', type: 'text' })

const links = (page: Page) => page.locator('.left-nav-wrapper .chapter-title')
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

async function dragByMouse(page: Page, handle: Locator, target: Locator) {
  const [from, to] = [(await handle.boundingBox())!, (await target.boundingBox())!]
  await page.mouse.move(from.x + from.width / 2, from.y + from.height / 2)
  await page.mouse.down()
  await page.mouse.move(to.x + 20, to.y + to.height / 2, { steps: 6 })
  await page.mouse.up()
}

async function dragByFinger(page: Page, handle: Locator, target: Locator) {
  const finger = await page.context().newCDPSession(page)
  const [from, to] = [(await handle.boundingBox())!, (await target.boundingBox())!]
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: from.x + from.width / 2, y }] })
  const start = from.y + from.height / 2
  const end = to.y + to.height / 2
  await touch('touchStart', start)
  for (const part of [0.2, 0.5, 0.8, 1]) await touch('touchMove', start + (end - start) * part)
  await touch('touchEnd')
}

browserTest('a reader gets from the shelf to the last post of the first chapter', async ({ openAs }) => {
  const { shelf, book, chapters, group } = await openLibrary(['Casting', 'Clay and hair'])
  await sendQuery(RUTH, UpdateCardRankOrder, { cardUrl: chapters[1], rightSiblingUrl: chapters[0] })
  const titles = Array.from({ length: 11 }, (_, index) => `Day ${index + 1} of 11`)
  for (const title of titles) await post(chapters[1], title)

  const page = await openAs(await signUp('Ben Carter'), `/s/${shelf}`)
  await page.getByRole('link', { name: 'The Great Bell' }).click()
  await heading(page, 'Clay and hair').waitFor()
  const path = `/s/${shelf}/${book}/${chapters[1]}`
  expect(new URL(page.url()).pathname).toBe(path)

  // These URLs redirect to the same chapter: of the book on its shelf, of the book as a card, and of the chapter in another book, as in an
  // old link to a chapter that has been moved.
  const { attachedBook } = await sendQuery(RUTH, AttachedBook, { parentUrl: shelf, title: 'The Small Bell', firstChapter: 'Copper' })
  for (const other of [`/s/${shelf}/${book}`, `/c/${book}`, `/s/${shelf}/${attachedBook!.url}/${chapters[1]}`]) {
    await page.goto(baseUrl + other)
    await heading(page, 'Clay and hair').waitFor()
    await expect.poll(() => new URL(page.url()).pathname).toBe(path)
  }

  // The printed page has the whole chapter and nothing else.
  await page.getByText('Day 11 of 11').waitFor()
  const printed = page.evaluate(() => new Promise<void>((resolve) => Object.assign(window, { print: resolve })))
  await page.keyboard.press('ControlOrMeta+p')
  await printed
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')))
  await page.emulateMedia({ media: 'print' })
  expect(await page.locator('.content-card-container h3').filter({ visible: true }).count()).toBe(11)
  expect(await page.locator('.list-container').evaluate((list) => list.scrollHeight - list.clientHeight)).toBe(0)
  expect(await page.locator('nav, [role=dialog]').filter({ visible: true }).count()).toBe(0)
  await page.evaluate(() => dispatchEvent(new Event('afterprint')))
  await page.emulateMedia({ media: 'screen' })

  const titlesSeen: string[] = []
  await expect
    .poll(async () => {
      await page.locator('.content-card-container').last().scrollIntoViewIfNeeded()
      titlesSeen.push(...(await page.locator('.content-card-container h3').allTextContents()))
      return new Set(titlesSeen).size
    })
    .toBe(11)
  expect(await page.locator('.chapter-feed').evaluate((feed) => feed.childElementCount)).toBe(11)

  await page.getByRole('link', { name: 'Casting' }).click()
  await heading(page, 'Casting').waitFor()
  await page.reload()
  await heading(page, 'Casting').waitFor()
  await page.goBack()
  await heading(page, 'Clay and hair').waitFor()
  await page.locator('.chapter-title-block').getByRole('link').click()
  await page.getByRole('link', { name: 'The Great Bell' }).click()
  await page.getByRole('link', { name: 'Group Bell Founders' }).click()
  await expect.poll(() => new URL(page.url()).pathname).toBe(`/g/${group}`)
})

browserTest('an editor creates a book and sorts its chapters', async ({ openAs }) => {
  const { shelf } = await openLibrary(['Casting'])
  const page = await openAs(RUTH, `/s/${shelf}`)
  await page.getByRole('textbox', { name: 'Create Collection...' }).fill('Ropes and wheels')
  await page.keyboard.press('Enter')
  await page.getByRole('dialog').getByRole('button', { name: 'Create' }).click()
  await page.getByRole('link', { name: 'Ropes and wheels' }).click()
  await heading(page, 'Default').waitFor()

  const drawer = page.locator('.left-nav-wrapper')
  const newChannel = drawer.getByRole('combobox', { name: 'Create Channel...' })
  // Opening the list with a key doesn't choose anything yet.
  await newChannel.press('ArrowDown')
  await page.keyboard.press('Escape')
  await newChannel.selectOption({ label: 'Tool library' })
  await expect.poll(() => links(page).allTextContents()).toEqual(['Default', 'Tool library'])
  await newChannel.selectOption({ label: '- Blank -' })
  await drawer.getByRole('textbox', { name: 'Create Channel...' }).fill('Splicing')
  await page.keyboard.press('Enter')
  await expect.poll(() => links(page).allTextContents()).toEqual(['Default', 'Tool library', 'Splicing'])

  const handle = (of: Page, name: string) => of.getByRole('button', { name: `Move ${name}:` })
  await dragByMouse(page, handle(page, 'Splicing'), links(page).first())
  await expect.poll(() => links(page).allTextContents()).toEqual(['Splicing', 'Default', 'Tool library'])
  await handle(page, 'Splicing').focus()
  await page.keyboard.press('ArrowDown')
  const order = ['Default', 'Splicing', 'Tool library']
  await expect.poll(() => links(page).allTextContents()).toEqual(order)
  await page.reload()
  await expect.poll(() => links(page).allTextContents()).toEqual(order)

  const phone = await openAs(RUTH, new URL(page.url()).pathname, PHONE)
  // The button that opens the list covers the title.
  await phone.locator('.chapter-title-block h1').click({ force: true })
  const panel = phone.locator('.mobile-links .chapter-title')
  expect(await panel.allTextContents()).toEqual(order)
  await dragByFinger(phone, handle(phone, 'Tool library'), panel.first())
  await expect.poll(() => panel.allTextContents()).toEqual(['Tool library', 'Default', 'Splicing'])
})

browserTest('saving the settings of a shelf asks before an unsent announcement is lost', async ({ openAs }) => {
  const { shelf } = await openLibrary(['Casting'])
  const page = await openAs(RUTH, `/s/${shelf}`)
  await page.getByRole('button', { name: 'Menu', exact: true }).first().click()
  await page.getByRole('menuitem', { name: 'Edit' }).click()
  await page.getByRole('tab', { name: 'Admin' }).click()
  const announcement = page.getByPlaceholder('Write to all members')
  await announcement.fill('We cast at night.')
  await page.getByRole('button', { name: 'Save' }).last().click()
  await page.getByText("Your announcement hasn't been sent.").waitFor()
  await page.getByRole('button', { name: 'Cancel' }).click()
  expect(await announcement.inputValue()).toBe('We cast at night.')
})

browserTest('a post can be moved to another chapter and copied', async ({ openAs }) => {
  const { shelf, book, chapters } = await openLibrary(['Casting', 'Tuning'])
  await post(chapters[0], 'The first stroke')
  const page = await openAs(RUTH, `/s/${shelf}/${book}`)
  const title = heading(page, 'The first stroke')

  async function move(duplicate: boolean, chapter: string) {
    await page.locator('.content-card-container').getByRole('button', { name: 'Menu' }).click()
    await page.getByRole('menuitem', { name: 'Move', exact: true }).click()
    const form = page.getByRole('dialog')
    await form.getByRole('searchbox').fill(chapter)
    await form
      .getByRole('button', { name: new RegExp(`^${chapter}`) })
      .first()
      .click()
    if (duplicate) await form.getByRole('checkbox', { name: 'Duplicate' }).click()
    await form.getByRole('button', { name: 'Move Here' }).click()
    return form
  }
  await title.waitFor()
  const form = await move(true, 'Tuning')
  await form.waitFor({ state: 'detached' })
  expect(await title.count()).toBe(1)

  await page.route('**/graphql', (route) => (route.request().postData()?.includes('MoveCard') ? route.abort() : route.fallback()))
  await move(false, 'Tuning')
  await errorMessage(page).waitFor()
  expect(await title.count()).toBe(1)
  await page.unroute('**/graphql')
  await page.keyboard.press('Escape')
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  await move(false, 'Tuning')
  await title.waitFor({ state: 'detached' })
  await page.getByRole('link', { name: 'Tuning' }).click()
  await expect.poll(() => title.count()).toBe(2)
})

browserTest('the library of a closed group keeps its readers when it is moved', async ({ openAs }) => {
  const { shelf } = await openLibrary([], 'The Great Bell', { protectionLevel: 'private' })
  const page = await openAs(RUTH, `/s/${shelf}`)
  await page.getByRole('button', { name: 'Menu', exact: true }).first().click()
  await page.getByRole('menuitem', { name: 'Move' }).click()
  const form = page.getByRole('dialog')
  await form.getByRole('searchbox').fill('Harbour')
  await form.getByRole('button', { name: /^Harbour Library/ }).click()
  await form.getByText('Visible there to: Members in Bell Founders').waitFor()
})

browserTest('deleting the chapter that is being read opens the next one', async ({ openAs }) => {
  const { shelf, book, chapters } = await openLibrary(['Casting', 'Tuning'])
  const page = await openAs(RUTH, `/s/${shelf}/${book}/${chapters[0]}`)
  const remove = async (menu: Locator) => {
    await menu.click()
    await page.getByRole('menuitem', { name: 'Delete' }).click()
  }
  await remove(page.locator('.chapter-browse-menu').getByRole('button', { name: 'Menu' }))
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await heading(page, 'Tuning').waitFor()
  expect(await links(page).allTextContents()).toEqual(['Tuning'])

  await remove(page.locator('.ln-header-container').getByRole('button', { name: 'Menu' }))
  await page.getByText('Do you want to delete the collection “The Great Bell”?').waitFor()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await page.waitForURL(`${baseUrl}/s/${shelf}`)
  expect(await page.getByRole('link', { name: 'The Great Bell' }).count()).toBe(0)
})

browserTest('a user without access can find a private shelf, but sees none of its content', async ({ openAs }) => {
  const { shelf, book, chapters, group } = await openLibrary(['The alloy'], 'Trade secrets', { protectionLevel: 'private' })
  await post(chapters[0], 'Four parts of copper')
  await sendQuery(RUTH, UpdateCard, { cardUrl: shelf, body: 'We cast at night.' })

  const page = await openAs(await signUp('Ben Carter'), '/join')
  const readResponses = recordResponses(page)
  await page.goto(`${baseUrl}/c/${shelf}`)
  await page.getByText('Only members can see these collections.').waitFor()
  expect(page.url()).toBe(`${baseUrl}/s/${shelf}`)
  expect(await page.getByRole('link', { name: 'Return to group' }).getAttribute('href')).toBe(`/g/${group}`)
  await page.goto(`${baseUrl}/s/${shelf}/${book}/${chapters[0]}`)
  await page.waitForURL(`${baseUrl}/g/${group}?showNonMemberModal=true`)

  const responses = await readResponses()
  const secrets = ['Bell Founders', 'Trade secrets', 'The alloy', 'Four parts of copper', 'We cast at night.']
  expect(secrets.filter((text) => responses.includes(text))).toEqual(['Bell Founders'])
})

const topOf = async (element: Locator) => Math.round((await element.boundingBox())?.y ?? -1)

/** Returns the position once it no longer changes, because images and further pages may still be loading. */
async function restingTopOf(element: Locator) {
  const positions = [await topOf(element)]
  await expect.poll(async () => positions.push(await topOf(element)) && positions.at(-1) === positions.at(-2), { interval: 300 }).toBe(true)
  return positions.at(-1)
}

browserTest('going back from a post returns to the previous scroll position', async ({ openAs }) => {
  const { shelf, book, chapters } = await openLibrary(['Casting'])
  for (let day = 1; day <= 25; day++) await post(chapters[0], `Day ${day}`)
  const page = await openAs(RUTH, `/s/${shelf}/${book}/${chapters[0]}`)
  await page.locator('.content-card-container').first().hover()
  const oldPost = heading(page, 'Day 2')
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 900)
      return oldPost.isVisible()
    })
    .toBe(true)
  const menu = page.locator('.content-card-container', { has: oldPost }).getByRole('button', { name: 'Menu' })
  await menu.scrollIntoViewIfNeeded()
  const before = await restingTopOf(oldPost)

  await menu.click()
  await page.getByRole('menuitem', { name: 'View Post' }).click()
  await page.waitForURL('**/c/**')
  await page.goBack()
  await expect.poll(() => topOf(oldPost)).toBe(before)
})

browserTest('returning to the window loads new posts and keeps the scroll position', async ({ openAs }) => {
  const { shelf, book, chapters } = await openLibrary(['Casting'])
  for (let day = 1; day <= 12; day++) await post(chapters[0], `Day ${day}`)
  const page = await openAs(RUTH, `/s/${shelf}/${book}/${chapters[0]}`)
  await page.locator('.content-card-container').first().hover()
  await heading(page, 'Day 12').waitFor()
  await page.mouse.wheel(0, 5000)
  await heading(page, 'Day 1').waitFor()
  // Simulates Safari, which lacks scroll anchoring.
  await page.addStyleTag({ content: '* { overflow-anchor: none !important }' })
  await page.evaluate(() => Object.assign(CSS, { supports: () => false }))
  const read = heading(page, 'Day 6')
  await read.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  const before = await restingTopOf(read)

  await post(chapters[0], 'The bell rings')
  await leaveWindowForMinute(page)
  await heading(page, 'The bell rings').waitFor({ state: 'attached' })
  await expect.poll(() => topOf(read)).toBe(before)
})
