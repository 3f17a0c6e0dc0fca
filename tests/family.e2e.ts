import type { Page } from 'playwright-core'
import { UpdateUser } from 'qv-core/graphql/user/generated/mutations'
import { CurrentUserSimple, GetChildrenAccounts } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import { baseUrl, browserTest, dropResponses, errorMessage, PHONE, press, sendQuery, TABLET, waitForMessage } from './browserTest'

const paula = { name: 'Paula', email: 'paula@example.org', password: 'Kingfisher-9' }

const fill = (page: Page, label: string, text: string) => page.getByLabel(label, { exact: true }).fill(text)

async function signUpGuardian(page: Page) {
  await fill(page, 'Name', paula.name)
  await fill(page, 'Email', paula.email)
  await press(page, 'NEXT')
  await fill(page, 'Password', paula.password)
  await fill(page, 'Verify Password', paula.password)
  await press(page, 'SIGNUP')
  await page.getByText('Check your email for verification').waitFor()
}

async function logInGuardian(page: Page) {
  await fill(page, 'Email', paula.email)
  await fill(page, 'Password', paula.password)
  await press(page, 'LOGIN')
}

browserTest('a guardian creates a hero, hands over the device, and gets back in with their password', async ({ open }) => {
  const page = await open('/sfl/signup', PHONE)
  await signUpGuardian(page)
  // The email is opened on another device.
  const link = await waitForMessage(paula.email, /\/verify-guardian\/[\w-]+/)
  const computer = await open(link)
  await logInGuardian(computer)
  await computer.getByText('Your email has been verified').waitFor()
  await page.goto(`${baseUrl}/account/switch`)

  await press(page, 'New Hero')
  await press(page, 'Next character')
  await fill(page, 'name', 'Zoe')
  await fill(page, 'age', '9')
  await press(page, 'Save')
  await press(page, 'Zoe')
  await press(page, 'Play as Zoe')
  await page.waitForURL((url) => url.pathname !== '/account/switch')

  await page.goto(`${baseUrl}/account/switch`)
  await fill(page, 'Password', 'Kingfisher-8')
  await press(page, 'Enter')
  await page.getByText('password is wrong').waitFor()
  await fill(page, 'Password', paula.password)
  await press(page, 'Enter')
  await page.getByText('Choose Your Hero').waitFor()

  await press(page, 'Permissions')
  await page.getByRole('switch', { name: 'Share Photos: Zoe' }).click()
  await page.getByRole('switch', { name: 'Display Names: Zoe' }).click()
  const zoe = async () => (await sendQuery(paula, GetChildrenAccounts, {})).getChildrenAccounts!.results![0]!
  await expect.poll(async () => (await zoe()).featureSets).toEqual(['feature_sfl_share_photos', 'feature_sfl_edit_name'])
  expect((await zoe()).profile!.avatar!.avatar).toBe('bat')

  // From now on, Zoe may switch accounts without the guardian. The settings still ask for the guardian's password, and open as soon as it
  // is entered.
  await page.goto(`${baseUrl}/account/switch`)
  await press(page, 'Settings')
  await press(page, 'Advanced settings')
  await page.getByRole('switch', { name: 'Hero Switcher Access' }).click()
  await expect.poll(async () => (await sendQuery(paula, CurrentUserSimple, {})).currentUser!.featureSets).toHaveLength(1)
  const playAsZoe = async () => {
    await page.goto(`${baseUrl}/account/switch`)
    await press(page, 'Zoe')
    await press(page, 'Play as Zoe')
    await page.waitForURL((url) => url.pathname !== '/account/switch')
  }
  await playAsZoe()
  await page.goto(`${baseUrl}/u`)
  await press(page, 'Edit profile')
  await page.getByRole('tab', { name: 'Account' }).click()
  await page.getByText('Social accounts').waitFor()
  expect(await page.getByText('Deactivate account').count()).toBe(0)
  await page.goto(`${baseUrl}/account/switch`)
  await press(page, 'Settings')
  await fill(page, 'Password', paula.password)
  await press(page, 'Enter')
  await page.getByText('Account Settings').waitFor()

  // The email is opened on the device where the child is logged in.
  await playAsZoe()
  await page.goto(baseUrl + link)
  await page.getByRole('link', { name: 'LOGIN', exact: true }).click()
  await logInGuardian(page)
  await page.getByText('Your email has been verified').waitFor()
})

browserTest("a hero's new name stays when an older form changes only the age", async ({ open }) => {
  const page = await open('/sfl/login')
  await logInGuardian(page)
  await press(page, 'Zoe')
  await press(page, 'EDIT')
  await fill(page, 'age', '10')
  const zoe = async () => (await sendQuery(paula, GetChildrenAccounts, {})).getChildrenAccounts!.results![0]!
  await sendQuery(paula, UpdateUser, { _id: (await zoe())._id, simple: { name: 'Kiki', age: 9 } })
  await press(page, 'Save')
  await expect.poll(async () => (await zoe()).profile).toMatchObject({ full_name: 'Kiki', simple: { name: 'Kiki', age: 10 } })
})

browserTest('a child signs up with a class code and is connected to its guardian', async ({ open }) => {
  const guardian = await open('/sfl/login')
  await logInGuardian(guardian)
  await press(guardian, 'Settings')
  await press(guardian, 'Create')
  const code = (await guardian.getByRole('heading', { name: /^[A-Z\d]{6}$/ }).textContent())!

  const child = await open('/landing/sfl', PHONE)
  await press(child, 'SIGNUP')
  await fill(child, 'Enter Code', 'owls5')
  await press(child, 'Use the code')
  await child.getByText('Invalid Code').waitFor()
  await fill(child, 'Enter Code', code.toLowerCase())
  await press(child, 'Use the code')
  await child.getByText(`This code belongs to ${paula.name}.`).waitFor()
  await fill(child, 'Name', 'Ben')
  await fill(child, 'Age', '9')
  await dropResponses(child, 'CreateChildUser')
  await press(child, 'SIGNUP')
  await errorMessage(child).waitFor()
  await press(child, 'SIGNUP')
  await child.waitForURL(/my-quests/)
  // The code's page is opened by a sibling at home.
  for (const path of ['/sfl/login', `/sfl/class-code/${code}`]) {
    await child.goto(baseUrl + path)
    await child.getByText('This will log out Ben.').waitFor()
  }

  await guardian.goto(`${baseUrl}/account/switch`)
  await guardian.getByRole('button', { name: 'Ben' }).waitFor()
  expect(await guardian.getByRole('button', { name: 'Ben' }).count()).toBe(1)

  // A guest also needs a guardian's code, to keep their hero.
  const guest = await open('/landing/sfl', PHONE)
  await press(guest, 'PLAY')
  await guest.getByLabel('age', { exact: true }).waitFor()
  await guest.goto(`${baseUrl}/sfl/login`)
  await guest.getByText('Nobody can undo that.').waitFor()
  await guest.goto(`${baseUrl}/my-quests?profile-editor=open`)
  await fill(guest, 'age', '6')
  await press(guest, 'Save')
  await guest.getByRole('button', { name: 'Logout' }).press('Enter')
  await guest.getByText('PROGRESS WILL BE LOST').waitFor()
  // The keyboard reaches the question's first answer, "Cancel".
  await guest.keyboard.press('Tab')
  await guest.keyboard.press('Enter')
  // "Verify" takes the place of "Save", and a tap right after the first would count as a double tap.
  await guest.getByRole('button', { name: 'Verify' }).press('Enter')
  expect(await guest.getByText('This is an unclaimed account.').count()).toBe(0)
  await fill(guest, 'Enter Code', code)
  await press(guest, 'Use the code')
  await guest.getByText(`This code belongs to ${paula.name}.`).waitFor()
  await press(guest, 'Ok')
  await guest.getByText('Your account has been verified').waitFor()
})

browserTest('children of a class share a tablet on which their teacher has logged in once', async ({ open }) => {
  const tablet = await open('/sfl/login', TABLET)
  await logInGuardian(tablet)
  await tablet.getByText('Choose Your Hero').waitFor()
  await press(tablet, 'Settings')
  await press(tablet, 'Advanced settings')
  await tablet.getByRole('switch', { name: 'Hero Switcher Access', checked: true }).waitFor()
  await press(tablet, 'Create')
  const code = await tablet
    .getByRole('heading', { name: /^[A-Z\d]{6}$/ })
    .last()
    .textContent()
  for (const name of ['Ida', 'Tom']) {
    await tablet.goto(`${baseUrl}/sfl/class-code/${code}`)
    await fill(tablet, 'Name', name)
    await fill(tablet, 'Age', '9')
    await press(tablet, 'SIGNUP')
    await tablet.waitForURL(/my-quests/)
  }

  await tablet.goto(`${baseUrl}/account/switch`)
  for (const name of ['Ida', 'Tom']) {
    await press(tablet, name)
    await press(tablet, `Play as ${name}`)
    await tablet.waitForURL((url) => url.pathname !== '/account/switch')
    await tablet.goto(`${baseUrl}/account/switch`)
    await tablet.getByRole('button', { name: `Playing now ${name}` }).waitFor()
  }
})
