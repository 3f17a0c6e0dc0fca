import type { Page } from 'playwright-core'
import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import { AddNotification } from 'qv-core/graphql/notification/generated/mutations'
import { UpdateConnection } from 'qv-core/graphql/user/generated/mutations'
import { expect } from 'vitest'
import { baseUrl, browserTest, idOf, publishPost, sendQuery, signUp } from './browserTest'

const rows = (page: Page) => page.locator('.notification-page .notification-container')

browserTest('a new comment triggers a notification at once, which opens the comment under its card', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const { url } = await publishPost(ada, { title: 'A new boat', body: 'It floats.' })
  const page = await openAs(ada, '/home')
  await page.getByRole('button', { name: 'Notifications', exact: true }).click()
  await sendQuery(ben, AddComment, { streamId: url!, body: 'Does it have a name?' })

  await page.getByRole('button', { name: 'Notifications (1)' }).waitFor()
  await page.getByRole('link', { name: 'Ben Carter commented on A new boat: Does it have a name?' }).click()
  const drawer = page.getByRole('dialog', { name: 'Comments' })
  await drawer.getByRole('heading', { name: 'A new boat' }).waitFor()
  await drawer.locator('.comment-bubble').getByText('Does it have a name?').waitFor()
  await page.getByRole('button', { name: 'Notifications', exact: true }).waitFor({ state: 'attached' })

  // Newer comments move this one down, both in the notifications and below the post.
  for (let index = 1; index <= 11; index++) await sendQuery(ben, AddComment, { streamId: url!, body: `Number ${index}` })
  await page.setViewportSize({ width: 1440, height: 500 })
  await page.goto(`${baseUrl}/notifications`)
  const row = rows(page).filter({ hasText: 'Does it have a name?' })
  await row.scrollIntoViewIfNeeded()
  const scrollTop = () => page.evaluate(() => document.scrollingElement!.scrollTop)
  const before = await scrollTop()
  expect(before).toBeGreaterThan(0)
  await row.getByRole('link').click()
  await drawer.locator('.comment-bubble').getByText('Does it have a name?').waitFor()
  await drawer.getByRole('button', { name: 'Close side drawer' }).click()
  await page.waitForURL(`${baseUrl}/notifications`)
  expect(await scrollTop()).toBe(before)
})

browserTest('a connection request can be accepted in the list of notifications', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  await sendQuery(ben, UpdateConnection, { userId: await idOf(ada), action: 'requestConnection' })
  const page = await openAs(ada, '/notifications')
  await rows(page).getByRole('button', { name: 'Accept' }).click()
  await rows(page).getByText('Connected').waitFor()

  const bensPage = await openAs(ben, '/notifications')
  await bensPage.getByRole('link', { name: 'Ada Lund is now connected with you.' }).click()
  await bensPage.waitForURL(`**/u/${await idOf(ada)}`)
})

browserTest('older notifications load while scrolling, and all can be cleared at once', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  for (let index = 1; index <= 33; index++) await sendQuery(ada, AddNotification, { input: { title: 'Note', body: `Note ${index}.` } })
  const page = await openAs(ada, '/notifications')
  await expect.poll(() => rows(page).count()).toBe(30)
  await rows(page).last().scrollIntoViewIfNeeded()
  await page.getByText('Note 1.', { exact: true }).waitFor()
  expect(await rows(page).count()).toBe(33)

  await rows(page).first().getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('menuitem', { name: 'Snooze for 24 hours' }).click()
  await page.locator('.snooze-overlay').first().waitFor()

  await page.getByRole('button', { name: 'Clear all' }).click()
  await expect.poll(() => page.locator('.new-notification').count()).toBe(0)
  await page.getByRole('button', { name: 'Notifications', exact: true }).waitFor()
  expect(await rows(page).count()).toBe(33)
})
