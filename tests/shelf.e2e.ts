import type { Locator, Page } from 'playwright-core'
import { AttachedBook, AttachedCard, AttachedChapter, UpdateCard, UpdateCardRankOrder } from 'qv-core/graphql/card/generated/mutations'
import type { GroupSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { CreateGroup } from 'qv-core/graphql/user/generated/mutations'
import { expect } from 'vitest'
import { baseUrl, blurPage, browserTest, errorMessage, logIn, type Person, PHONE, recordResponses, sendQuery, signUp } from './browserTest'

const editor = { name: 'Ruth', email: 'ruth@greenvalley.example', password: 'Kingfisher-9' }

/** Creates a group whose shelf has a book with these chapters. */
async function openLibrary(chapters: string[], title = 'The Great Bell', settings: GroupSettingsInput = { protectionLevel: 'public' }) {
  const { createGroup } = await sendQuery(editor, CreateGroup, { input: { name: 'Bell Founders', settings } })
  const shelf = createGroup!.shelf!.url!
  const { attachedBook } = await sendQuery(editor, AttachedBook, { parentUrl: shelf, title, firstChapter: chapters[0] })
  const book = attachedBook!.url!
  const urls = [attachedBook!.children![0].url!]
  for (const title of chapters.slice(1)) {
    const { attachedChapter } = await sendQuery(editor, AttachedChapter, { parentUrl: book, title })
    urls.push(attachedChapter!.url!)
  }
  return { shelf, book, chapters: urls, group: createGroup!._id }
}

const post = (parentUrl: string, title: string) => sendQuery(editor, AttachedCard, { parentUrl, title, body: '', type: 'text' })

async function visit(open: (path?: string, size?: typeof PHONE) => Promise<Page>, reader: Person, path: string, size?: typeof PHONE) {
  const page = await open('/join', size)
  await logIn(page, reader)
  await page.goto(baseUrl + path)
  return page
}

const links = (page: Page) => page.locator('.left-nav-wrapper .chapter-title')
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

async function dragByMouse(page: Page, grip: Locator, target: Locator) {
  const [from, to] = [(await grip.boundingBox())!, (await target.boundingBox())!]
  await page.mouse.move(from.x + from.width / 2, from.y + from.height / 2)
  await page.mouse.down()
  await page.mouse.move(to.x + 20, to.y + to.height / 2, { steps: 6 })
  await page.mouse.up()
}

async function dragByFinger(page: Page, grip: Locator, target: Locator) {
  const finger = await page.context().newCDPSession(page)
  const [from, to] = [(await grip.boundingBox())!, (await target.boundingBox())!]
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: from.x + from.width / 2, y }] })
  const start = from.y + from.height / 2
  const end = to.y + to.height / 2
  await touch('touchStart', start)
  for (const part of [0.2, 0.5, 0.8, 1]) await touch('touchMove', start + (end - start) * part)
  await touch('touchEnd')
}

browserTest('a reader gets from the shelf to the last post of the first chapter', async ({ open }) => {
  const { shelf, book, chapters, group } = await openLibrary(['Casting', 'Clay and hair'])
  await sendQuery(editor, UpdateCardRankOrder, { cardUrl: chapters[1], rightSiblingUrl: chapters[0] })
  const titles = Array.from({ length: 11 }, (_, index) => `Day ${index + 1} of 11`)
  for (const title of titles) await post(chapters[1], title)

  const page = await visit(open, await signUp('Ben Carter'), `/s/${shelf}`)
  await page.getByRole('link', { name: 'The Great Bell' }).click()
  await heading(page, 'Clay and hair').waitFor()
  const path = `/s/${shelf}/${book}/${chapters[1]}`
  expect(new URL(page.url()).pathname).toBe(path)

  // The URL of the book leads to the same chapter, and so do the URL of the book as a card and one with another book, from which the
  // chapter may have been moved.
  const { attachedBook } = await sendQuery(editor, AttachedBook, { parentUrl: shelf, title: 'The Small Bell', firstChapter: 'Copper' })
  for (const other of [`/s/${shelf}/${book}`, `/c/${book}`, `/s/${shelf}/${attachedBook!.url}/${chapters[1]}`]) {
    await page.goto(baseUrl + other)
    await heading(page, 'Clay and hair').waitFor()
    await expect.poll(() => new URL(page.url()).pathname).toBe(path)
  }

  // The printed page has the whole chapter and nothing else.
  await page.getByText('Day 11 of 11').waitFor()
  const printed = page.evaluate(() => new Promise<void>((resolve) => Object.assign(window, { print: resolve })))
  await page.keyboard.press('Control+p')
  await printed
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')))
  await page.emulateMedia({ media: 'print' })
  expect(await page.locator('.content-card-container h3').filter({ visible: true }).count()).toBe(11)
  expect(await page.locator('.list-container').evaluate((list) => list.scrollHeight - list.clientHeight)).toBe(0)
  expect(await page.locator('nav, [role=dialog]').filter({ visible: true }).count()).toBe(0)
  await page.evaluate(() => dispatchEvent(new Event('afterprint')))
  await page.emulateMedia({ media: 'screen' })

  const seen: string[] = []
  await expect
    .poll(async () => {
      await page.locator('.content-card-container').last().scrollIntoViewIfNeeded()
      seen.push(...(await page.locator('.content-card-container h3').allTextContents()))
      return new Set(seen).size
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

browserTest('an editor creates a book and sorts its chapters', async ({ open }) => {
  const { shelf } = await openLibrary(['Casting'])
  const page = await visit(open, editor, `/s/${shelf}`)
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

  const grip = (of: Page, name: string) => of.getByRole('button', { name: `Move ${name}:` })
  await dragByMouse(page, grip(page, 'Splicing'), links(page).first())
  await expect.poll(() => links(page).allTextContents()).toEqual(['Splicing', 'Default', 'Tool library'])
  await grip(page, 'Splicing').focus()
  await page.keyboard.press('ArrowDown')
  const order = ['Default', 'Splicing', 'Tool library']
  await expect.poll(() => links(page).allTextContents()).toEqual(order)
  await page.reload()
  await expect.poll(() => links(page).allTextContents()).toEqual(order)

  const phone = await visit(open, editor, new URL(page.url()).pathname, PHONE)
  // The button that opens the list covers the title.
  await phone.locator('.chapter-title-block h1').click({ force: true })
  const panel = phone.locator('.mobile-links .chapter-title')
  expect(await panel.allTextContents()).toEqual(order)
  await dragByFinger(phone, grip(phone, 'Tool library'), panel.first())
  await expect.poll(() => panel.allTextContents()).toEqual(['Tool library', 'Default', 'Splicing'])
})

browserTest('a post can be moved to another chapter and copied', async ({ open }) => {
  const { shelf, book, chapters } = await openLibrary(['Casting', 'Tuning'])
  await post(chapters[0], 'The first stroke')
  const page = await visit(open, editor, `/s/${shelf}/${book}`)
  const strike = heading(page, 'The first stroke')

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
  await strike.waitFor()
  const form = await move(true, 'Tuning')
  await form.waitFor({ state: 'detached' })
  expect(await strike.count()).toBe(1)

  await page.route('**/graphql', (route) => (route.request().postData()?.includes('MoveCard') ? route.abort() : route.fallback()))
  await move(false, 'Tuning')
  await errorMessage(page).waitFor()
  expect(await strike.count()).toBe(1)
  await page.unroute('**/graphql')
  await page.keyboard.press('Escape')
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  await move(false, 'Tuning')
  await strike.waitFor({ state: 'detached' })
  await page.getByRole('link', { name: 'Tuning' }).click()
  await expect.poll(() => strike.count()).toBe(2)
})

browserTest('deleting the chapter that is being read opens the next one', async ({ open }) => {
  const { shelf, book, chapters } = await openLibrary(['Casting', 'Tuning'])
  const page = await visit(open, editor, `/s/${shelf}/${book}/${chapters[0]}`)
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

browserTest('a user without access can find a private shelf, but sees none of its content', async ({ open }) => {
  const { shelf, book, chapters, group } = await openLibrary(['The alloy'], 'Trade secrets', { protectionLevel: 'private' })
  await post(chapters[0], 'Four parts of copper')
  await sendQuery(editor, UpdateCard, { cardUrl: shelf, body: 'We cast at night.' })

  const page = await visit(open, await signUp('Ben Carter'), '/join')
  const told = recordResponses(page)
  await page.goto(`${baseUrl}/c/${shelf}`)
  await page.getByText('Only members can see these collections.').waitFor()
  expect(page.url()).toBe(`${baseUrl}/s/${shelf}`)
  expect(await page.getByRole('link', { name: 'Return to group' }).getAttribute('href')).toBe(`/g/${group}`)
  await page.goto(`${baseUrl}/s/${shelf}/${book}/${chapters[0]}`)
  await page.waitForURL(`${baseUrl}/g/${group}?showNonMemberModal=true`)

  const answers = await told()
  const words = ['Bell Founders', 'Trade secrets', 'The alloy', 'Four parts of copper', 'We cast at night.']
  expect(words.filter((text) => answers.includes(text))).toEqual(['Bell Founders'])
})

const placeOf = async (thing: Locator) => Math.round((await thing.boundingBox())?.y ?? -1)

/** Returns the position once it no longer changes, because images and further pages may still be loading. */
async function placeAtRest(thing: Locator) {
  const places = [await placeOf(thing)]
  await expect.poll(async () => places.push(await placeOf(thing)) && places.at(-1) === places.at(-2), { interval: 300 }).toBe(true)
  return places.at(-1)
}

browserTest('going back from a post returns to the previous scroll position', async ({ open }) => {
  const { shelf, book, chapters } = await openLibrary(['Casting'])
  for (let day = 1; day <= 25; day++) await post(chapters[0], `Day ${day}`)
  const page = await visit(open, editor, `/s/${shelf}/${book}/${chapters[0]}`)
  await page.locator('.content-card-container').first().hover()
  const old = heading(page, 'Day 2')
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 900)
      return old.isVisible()
    })
    .toBe(true)
  const menu = page.locator('.content-card-container', { has: old }).getByRole('button', { name: 'Menu' })
  await menu.scrollIntoViewIfNeeded()
  const before = await placeAtRest(old)

  await menu.click()
  await page.getByRole('menuitem', { name: 'View Post' }).click()
  await page.waitForURL('**/c/**')
  await page.goBack()
  await expect.poll(() => placeOf(old)).toBe(before)
})

browserTest('returning to the window loads new posts and keeps the scroll position', async ({ open }) => {
  const { shelf, book, chapters } = await openLibrary(['Casting'])
  for (let day = 1; day <= 12; day++) await post(chapters[0], `Day ${day}`)
  const page = await visit(open, editor, `/s/${shelf}/${book}/${chapters[0]}`)
  await page.locator('.content-card-container').first().hover()
  await heading(page, 'Day 12').waitFor()
  await page.mouse.wheel(0, 5000)
  await heading(page, 'Day 1').waitFor()
  // Simulates Safari, which lacks scroll anchoring.
  await page.addStyleTag({ content: '* { overflow-anchor: none !important }' })
  await page.evaluate(() => Object.assign(CSS, { supports: () => false }))
  const read = heading(page, 'Day 6')
  await read.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  const before = await placeAtRest(read)

  await post(chapters[0], 'The bell rings')
  await blurPage(page)
  await heading(page, 'The bell rings').waitFor({ state: 'attached' })
  await expect.poll(() => placeOf(read)).toBe(before)
})
