import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { browserTest, DESKTOP, dropResponses, holdRequests, type OpenAs, type Person, PHONE, publishPost, signUp } from './browserTest'

const post = async (author: Person, title: string) => (await publishPost(author, { title, body: 'Come and see.' })).url!

async function openComments(openAs: OpenAs, person: Person, url: string, size = DESKTOP) {
  const page = await openAs(person, `/c/${url}?showComments=${url}`, size)
  await field(page).waitFor()
  return page
}

const form = (page: Page) => page.locator('.comments-flex-container > .comments-bottom-container')
const field = (page: Page) => form(page).locator('.ProseMirror')

async function write(form: Locator, text: string) {
  await form.locator('.ProseMirror').pressSequentially(text)
  await form.getByRole('button').click()
}

const texts = (page: Page) => page.locator('.comment-bubble .rich-text > p').allTextContents()

/** The comment count on the card behind the drawer. */
const count = (page: Page) => page.locator('main .card-engagement-footer button[aria-label^=Comments]').getAttribute('aria-label')

browserTest('two users comment on a card and see the same comments', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const url = await post(ada, 'A new boat')
  const adasPage = await openComments(openAs, ada, url)
  const bensPage = await openComments(openAs, ben, url)
  const expectOnBothPages = (check: (page: Page) => Promise<unknown>, expected: unknown) =>
    Promise.all([adasPage, bensPage].map((page) => expect.poll(() => check(page)).toEqual(expected)))

  await write(form(bensPage), 'Does it float?')
  await write(form(bensPage), 'And does it *have* a name?')
  await expectOnBothPages(texts, ['Does it float?', 'And does it have a name?'])

  await adasPage.getByRole('button', { name: 'Reply' }).first().click()
  await write(adasPage.locator('.comment-reply'), 'So far')
  await expectOnBothPages(count, 'Comments, 3')
  await bensPage.getByRole('button', { name: 'View Replies' }).click()
  await expectOnBothPages(texts, ['Does it float?', 'So far', 'And does it have a name?'])

  await bensPage.locator('.comment-item').first().getByRole('button', { name: 'Menu' }).first().click()
  await bensPage.getByRole('menuitem', { name: 'Delete' }).click()
  await bensPage.getByText('All replies to it will be deleted as well.').waitFor()
  await bensPage.getByRole('button', { name: 'Yes' }).click()
  await expectOnBothPages(texts, ['And does it have a name?'])
  await expectOnBothPages(count, 'Comments, 1')
})

browserTest('a comment that could not be sent returns to the input field', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const page = await openComments(openAs, ada, await post(ada, 'A quiet place'))
  await page.context().setOffline(true)
  await write(form(page), 'Can you hear me?')
  await expect.poll(() => field(page).textContent()).toBe('Can you hear me?')
  expect(await texts(page)).toEqual([])

  await page.context().setOffline(false)
  await form(page).getByRole('button').click()
  await expect.poll(() => texts(page)).toEqual(['Can you hear me?'])

  const release = await holdRequests(page, '**/graphql', 'Hello?')
  await write(form(page), 'Hello?')
  await page.getByRole('button', { name: 'Close side drawer' }).click()
  await field(page).waitFor({ state: 'detached' })
  release('fail')
  await page.getByText('Your comment was not sent.').waitFor()
  await page.locator('main .card-engagement-footer button[aria-label^=Comments]').click()
  await expect.poll(() => field(page).textContent()).toBe('Hello?')
})

browserTest('a comment whose response was lost appears only once, and an unfinished comment is kept', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const url = await post(ada, 'A weak signal')
  const page = await openComments(openAs, ada, url)
  await dropResponses(page, 'AddComment')
  await Promise.all([page.waitForEvent('requestfailed'), write(form(page), 'Only once')])
  await page.reload()
  await expect.poll(() => field(page).textContent()).toBe('Only once')
  await form(page).getByRole('button').click()
  await expect.poll(() => field(page).textContent()).toBe('')

  await field(page).pressSequentially('Half a')
  await page.reload()
  await expect.poll(() => field(page).textContent()).toBe('Half a')
  expect(await texts(page)).toEqual(['Only once'])
})

browserTest('on a phone, the input field for a reply is next to the comment', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const page = await openComments(openAs, ada, await post(ada, 'A small screen'), PHONE)
  await write(form(page), 'First')
  await page.getByRole('button', { name: 'Reply' }).tap()
  const thread = page.getByRole('dialog', { name: 'View Replies' })
  await write(thread.locator('.comment-form'), 'Second')
  await thread.getByText('Second').waitFor()
  await thread.getByRole('button', { name: 'View Replies' }).tap()
  await page.locator('.comments-flex-container').getByRole('button', { name: 'View Replies' }).waitFor()
})
