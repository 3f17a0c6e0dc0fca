import type { Page } from 'playwright-core'
import { CurrentUserSimple } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  button,
  DESKTOP,
  idOf,
  leaveWindowForMinute,
  logIn,
  type OpenAs,
  type Person,
  PHONE,
  samplePerson,
  sendQuery,
  signUp,
} from './browserTest'

const JONAS = samplePerson('Jonas Lind')

/** Opens a page as a user. Accepts all browser dialogs and records their messages. */
async function openPage(openAs: OpenAs, person: Person, path: string, size = DESKTOP) {
  const page = await openAs(person, path, size)
  const questions: string[] = []
  page.on('dialog', (dialog) => {
    questions.push(dialog.message())
    return dialog.accept(dialog.type() === 'prompt' ? 'He sells boats that leak' : undefined)
  })
  return { page, questions }
}

async function choose(page: Page, name: string, entry: string) {
  await page.getByRole('listitem').filter({ hasText: name }).getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('menuitem', { name: entry, exact: true }).click()
}

browserTest('two users connect, chat and disconnect', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const { page: adasPage } = await openPage(openAs, ada, `/u/${await idOf(ben)}`)
  await button(adasPage, 'Connect').click()
  await button(adasPage, 'Cancel request').waitFor()

  const { page: bensPage } = await openPage(openAs, ben, `/u/${await idOf(ada)}`)
  await button(bensPage, 'Accept').click()
  await button(bensPage, 'Connected').waitFor()

  await button(adasPage, 'Main menu').click()
  await adasPage.getByRole('dialog', { name: 'Main menu' }).getByRole('link', { name: 'Connections' }).click()
  await adasPage.getByRole('link', { name: 'Ben Carter' }).click()
  await button(adasPage, 'Connected').waitFor()
  await button(adasPage, 'Message').click()
  await adasPage.waitForURL('**/messages/*')
  await adasPage.locator('.thread-title').getByText('Ben Carter').waitFor()

  await button(bensPage, 'Connected').click()
  await bensPage.getByText('Are you sure you want to disconnect?').waitFor()
  await bensPage.locator('.confirmation').getByRole('button', { name: 'Disconnect' }).click()
  await button(bensPage, 'Connect').waitFor()
  await adasPage.goBack()
  await button(adasPage, 'Connect').waitFor()
})

browserTest('a reported user remains visible, and a blocked one disappears', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const [adasProfile, bensProfile] = [`/u/${await idOf(ada)}`, `/u/${await idOf(ben)}`]
  const { page, questions } = await openPage(openAs, ada, bensProfile)
  await button(page, 'Connect').dblclick()
  const { page: bensPage } = await openPage(openAs, ben, adasProfile)
  await button(bensPage, 'Accept').click()
  await button(bensPage, 'Connected').waitFor()

  await page.goto(`${baseUrl}/u?tab=connections`)
  await choose(page, 'Ben Carter', 'Report')
  await button(page, "It's suspicious or spam").click()
  await button(page, "Report, but don't block").click()
  await expect.poll(() => questions).toEqual(["Thank you. We'll look into your report."])
  // Pressing Enter, because a click this soon would count as a double click on the previous button.
  await page.getByRole('link', { name: 'Ben Carter' }).press('Enter')

  await page.locator('.profile-header').getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('menuitem', { name: 'Report or block' }).click()
  await button(page, 'Block').click()
  await expect.poll(() => questions.at(-1)).toContain("You won't see each other any more")
  await page.getByText('You have blocked Ben Carter').waitFor()
  await bensPage.reload()
  await bensPage.getByText('This person could not be found.').waitFor()

  await button(page, 'Unblock').click()
  await page.locator('.profile-header').getByRole('heading', { name: 'Ben Carter' }).waitFor()
  await bensPage.reload()
  await bensPage.locator('.profile-header').getByRole('heading', { name: 'Ada Lund' }).waitFor()
})

browserTest('the profile editor saves only the fields that were changed', async ({ openAs }) => {
  const profileOf = async () => (await sendQuery(JONAS, CurrentUserSimple, {})).currentUser!.profile!
  const before = await profileOf()
  const { page } = await openPage(openAs, JONAS, '/u', PHONE)
  await button(page, 'Edit profile').click()
  await page.getByPlaceholder('What people should know first').fill('The cello is in tune again.')
  await page.getByRole('tab', { name: 'Account' }).click()

  const email = page.getByLabel('Email address')
  await email.fill('alma@greenvalley.example')
  await page.getByText('Email already exists.').waitFor()
  expect(await Promise.all((await page.getByRole('button', { name: 'Save' }).all()).map((each) => each.isDisabled()))).toEqual([true, true])
  await email.fill(JONAS.email)

  await page.getByLabel('Current password').fill('Wrong-one-1')
  await page.getByLabel('New password', { exact: true }).fill('Heron-in-the-reeds-7')
  await page.getByLabel('Repeat new password').fill('Heron-in-the-reeds-7')
  // Every save button also saves the new password. If the password is rejected, nothing is saved.
  await button(page, 'Save').first().click()
  await page.getByRole('alert').first().waitFor()
  for (const label of ['New password', 'Repeat new password']) await page.getByLabel(label, { exact: true }).fill('')

  const sent = page.waitForRequest((request) => request.postData()?.includes('UpdateUser') ?? false)
  await button(page, 'Save').first().click()
  const _id = await idOf(JONAS)
  const unchanged = { before: { _id, short_bio: before!.short_bio }, seen: [] }
  expect((await sent).postDataJSON().variables).toEqual({ _id, short_bio: 'The cello is in tune again.', ...unchanged })
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  await page.locator('.profile-header').getByText('The cello is in tune again.').waitFor()
  expect(await profileOf()).toEqual({ ...before, short_bio: 'The cello is in tune again.' })
})

browserTest('a new password is saved by the save button of any tab', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const { page } = await openPage(openAs, ada, '/u')
  await button(page, 'Edit profile').click()
  await page.getByRole('tab', { name: 'Account' }).click()
  await page.getByLabel('Current password').fill(ada.password)
  for (const label of ['New password', 'Repeat new password']) await page.getByLabel(label, { exact: true }).fill('Heron-in-the-reeds-7')
  await page.getByRole('tab', { name: 'Info' }).click()
  await button(page, 'Save').first().click()
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  await logIn(page, { ...ada, password: 'Heron-in-the-reeds-7' })
  await button(page, 'Edit profile').waitFor()
})

browserTest('changing the password ends all other sessions, while all windows of this browser stay logged in', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const { page } = await openPage(openAs, ada, '/u')
  const stolenToken = await page.evaluate(() => localStorage.getItem('jwt'))
  const other = await page.context().newPage()
  await other.goto(`${baseUrl}/u`)
  await button(other, 'Edit profile').click()
  const about = other.getByPlaceholder('What people should know first')
  await about.fill('Half a sentence')

  await button(page, 'Edit profile').click()
  await page.getByRole('tab', { name: 'Account' }).click()
  await page.getByLabel('Current password').fill(ada.password)
  for (const label of ['New password', 'Repeat new password']) await page.getByLabel(label, { exact: true }).fill('Heron-in-the-reeds-7')
  // Meanwhile the server can't be reached, and the other window sends a query with the expired session.
  const isRejected = other.waitForResponse((response) => response.status() === 401)
  let attempts = 0
  await page.route('**/api/login', async (route) => {
    attempts += 1
    if (attempts === 1) await leaveWindowForMinute(other)
    await isRejected
    return attempts < 5 ? route.abort() : route.continue()
  })
  await button(page, 'Change password').click()
  await page.getByText('Your password has been changed.').waitFor()

  const { status } = await fetch(`${baseUrl}/graphql`, { method: 'POST', headers: { Authorization: `Bearer ${stolenToken}` }, body: '{}' })
  expect([status, await about.inputValue()]).toEqual([401, 'Half a sentence'])
  await button(other, 'Save').first().click()
  await other.locator('.profile-header').getByText('Half a sentence').waitFor()
})

browserTest('notifications can be turned off and on again', async ({ openAs }) => {
  const { page } = await openPage(openAs, await signUp('Cleo Adams'), '/notifications')
  await page.getByRole('link', { name: 'Notification settings' }).click()
  const box = (name: string) => page.getByRole('checkbox', { name: `Groups: ${name}` })
  const states = () => Promise.all(['Push', 'In the app', 'All'].map((name) => box(name).getAttribute('aria-checked')))
  await box('Push').click()
  await expect.poll(states).toEqual(['false', 'true', 'false'])
  // Screen readers only announce the new state of the focused box.
  expect(await box('Push').evaluate((focused) => focused === document.activeElement)).toBe(true)
  await page.reload()
  await box('All').click()
  await expect.poll(states).toEqual(['true', 'true', 'true'])
})
