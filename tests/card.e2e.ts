import type { Page } from 'playwright-core'
import { AddCardVote } from 'qv-core/graphql/card/generated/voteMutations'
import type { ContentCardInput } from 'qv-core/graphql/generated/schemaTypes'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  dropResponses,
  errorMessage,
  holdRequests,
  type OpenAs,
  type Person,
  publishPost,
  sendQuery,
  signUp,
  waitForResult,
} from './browserTest'

const post = (author: Person, input: ContentCardInput) => publishPost(author, { engagementTypes: ['heart', 'comment', 'share'], ...input })

async function openCard(openAs: OpenAs, reader: Person, url: string | null | undefined) {
  const page = await openAs(reader, `/c/${url}`)
  await page.locator('.content-card-container').waitFor()
  return page
}

const footerButton = (page: Page, name: string) => page.locator('.card-engagement-footer').getByRole('button', { name })

async function choose(page: Page, entry: string) {
  await footerButton(page, 'Menu').click()
  await page.getByRole('menuitem', { name: entry, exact: true }).click()
}

const failAllRequests = (page: Page) => page.route('**/graphql', (route) => route.abort())

browserTest('a like is counted at once and persists after a reload', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const { _id, url } = await post(ada, { title: 'The ferry runs again' })
  await sendQuery(ada, AddCardVote, { cardId: _id, type: 'SENTIMENT', positive: true })

  const page = await openCard(openAs, ben, url)
  const release = await holdRequests(page, '**/graphql', 'AddCardVote')
  await footerButton(page, 'Heart, 1').click()
  await footerButton(page, 'Heart, 2').waitFor()
  const isSaved = waitForResult(page, 'AddCardVote')
  release()
  await isSaved
  await page.reload()
  await footerButton(page, 'Heart, 2').click()
  await footerButton(page, 'Heart, 1').waitFor()

  await dropResponses(page, 'AddCardVote')
  for (const isPressed of [false, true]) {
    await footerButton(page, 'Heart, 1').click()
    await (isPressed ? footerButton(page, 'Heart, 2') : errorMessage(page)).waitFor()
  }
  await page.reload()
  await footerButton(page, 'Heart, 2').click()
  await footerButton(page, 'Heart, 1').waitFor()

  await failAllRequests(page)
  await footerButton(page, 'Heart, 1').click()
  await expect.poll(() => footerButton(page, 'Heart').getAttribute('aria-label')).toBe('Heart, 1')
})

browserTest('a bookmark counts in the menu, persists after a reload, and stays if it cannot be removed', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const page = await openCard(openAs, await signUp('Ben Carter'), (await post(ada, { title: 'Soup on Friday' })).url)
  const ribbon = page.getByRole('img', { name: 'Bookmarked' })
  async function expectInMenu(bookmarks: RegExp) {
    await page.getByRole('button', { name: 'Main menu', exact: true }).click()
    await page.getByRole('link', { name: bookmarks }).waitFor()
    await page.keyboard.press('Escape')
  }
  await expectInMenu(/^0 ?Bookmarks/)
  await choose(page, 'Bookmark')
  await ribbon.waitFor()
  await expectInMenu(/^1 ?Bookmarks/)
  await page.reload()
  await ribbon.waitFor()

  await failAllRequests(page)
  await choose(page, 'Remove Bookmark')
  await errorMessage(page).waitFor()
  expect(await ribbon.isVisible()).toBe(true)
})

browserTest('a report keeps its text until it has been sent, and hides the card', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const page = await openCard(openAs, await signUp('Ben Carter'), (await post(ada, { title: 'Cheap watches' })).url)
  await choose(page, 'Report')
  const reason = page.getByRole('textbox', { name: 'Reason' })
  await reason.fill('This is an advertisement.')
  await failAllRequests(page)
  const send = page.getByRole('dialog').getByRole('button', { name: 'Report' })
  await send.click()
  await errorMessage(page).waitFor()
  expect(await reason.inputValue()).toBe('This is an advertisement.')

  await page.unroute('**/graphql')
  await send.click()
  await page.getByText("Thank you. We'll look into it.").waitFor()
  await page.getByText('This has been reported').waitFor()
  expect(await page.getByRole('heading', { name: 'Cheap watches' }).count()).toBe(0)
  await page.getByRole('button', { name: 'Show Media' }).click()
  await page.getByRole('heading', { name: 'Cheap watches' }).waitFor()
})

browserTest('a copied link opens the card for other users', async ({ open, openAs }) => {
  const ada = await signUp('Ada Lund')
  const page = await openCard(openAs, ada, (await post(ada, { title: 'Bats above the water' })).url)
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await footerButton(page, 'Share').click()
  await page.getByRole('menuitem', { name: 'Copy Direct Link' }).click()
  await page.getByText('Link copied to clipboard!').waitFor()
  const link = await page.evaluate(() => navigator.clipboard.readText())
  expect(link.startsWith(baseUrl)).toBe(true)

  const stranger = await open(link.slice(baseUrl.length))
  await stranger.getByRole('heading', { name: 'Bats above the water' }).waitFor()
  await stranger.getByRole('link', { name: 'Log in' }).last().click()
  await stranger.waitForURL((url) => url.searchParams.get('returnTo') === link.slice(baseUrl.length))
})

browserTest('an author can delete their card, and it stays if the server reports an error', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const page = await openCard(openAs, ada, (await post(ada, { title: 'A mistake' })).url)
  const yes = page.getByRole('button', { name: 'Yes' })
  await page.route('**/graphql', (route) => (route.request().postData()?.includes('UpdateCard') ? route.abort() : route.fallback()))
  await choose(page, 'Delete')
  await page.getByText('What others have written or achieved here will be lost as well.').waitFor()
  await yes.click()
  await errorMessage(page).waitFor()
  await page.getByRole('heading', { name: 'A mistake' }).waitFor()

  await page.unroute('**/graphql')
  await yes.click()
  // The user returns to the container of the card.
  await page.waitForURL((url) => !url.pathname.startsWith('/c/'))
  await page.getByRole('heading', { name: 'A mistake' }).waitFor({ state: 'detached' })
})

browserTest('scripts in a text do not run, and links lead where they say', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const host = new URL(baseUrl).host
  const body = [
    '<img src="x" onerror="window.harmed = 1"><script>window.harmed = 1</script>',
    '<a href="javascript:window.harmed = 1">press</a> [press](javascript:window.harmed=1) <b onclick="window.harmed = 1">press</b>',
    `[ours](${baseUrl}/home) [theirs](https://localhost.evil.example/home) [hidden](https://evil.example/?${host}/home)`,
  ].join('\n\n')
  const page = await openCard(openAs, ada, (await post(ada, { title: '<img src=x onerror="window.harmed = 1">', body })).url)
  const text = page.locator('.rich-text')
  await text.getByRole('link', { name: 'ours' }).waitFor()
  for (const link of await text.getByText('press').all()) await link.click()
  expect(await page.evaluate(() => 'harmed' in window)).toBe(false)

  const targets = await text.getByRole('link').evaluateAll((links) => links.map((link) => link.getAttribute('href')))
  expect(targets).toEqual(['/home', `https://localhost.evil.example/home`, `https://evil.example/?${host}/home`])
})

browserTest('the current line stays visible while typing', async ({ openAs }) => {
  const page = await openAs(await signUp('Ada Lund'), '/', { width: 390, height: 444 })
  await page.getByText('Share Something').first().click()
  const field = page.locator('.composer .ProseMirror').first()
  await field.click()
  const isCursorSeen = () =>
    field.evaluate((text) => {
      const { left, top, height } = getSelection()!.getRangeAt(0).getBoundingClientRect()
      return text.contains(document.elementFromPoint(left - 3, top + height / 2))
    })
  for (let line = 0; line < 24; line++) {
    await page.keyboard.type('A line')
    await page.keyboard.press('Enter')
  }
  await page.keyboard.type('The last')
  await expect.poll(isCursorSeen).toBe(true)
  for (let line = 0; line < 20; line++) await page.keyboard.press('ArrowUp')
  await expect.poll(isCursorSeen).toBe(true)
})

browserTest('clicking a link post in a list opens the post, not the link', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const { author } = await post(ada, { type: 'link', title: 'Timetable', link: 'https://ferry.example', defaultViewType: 'listview' })
  const page = await openAs(ada, `/u/${author?._id}`)
  await page.getByText('Timetable').click()
  await page.locator('.card-opened').getByRole('button', { name: 'Comments' }).waitFor()
})
