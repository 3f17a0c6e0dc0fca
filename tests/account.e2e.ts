import type { Page } from 'playwright-core'
import type { GroupSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { CreateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import { BulkInviteUsersByEmail, CreateGroup, SendPasswordResetForEmail } from 'qv-core/graphql/user/generated/mutations'
import { CurrentUserSimple, GroupById, GroupMembership } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  createGroup,
  DESKTOP,
  holdRequests,
  latestMessageTo,
  leaveWindowForMinute,
  PHONE,
  press,
  RUTH,
  sendQuery,
  signUp,
  waitForMessage,
  waitForResult,
} from './browserTest'

let groups = 0

/** Creates a group that anybody can join, with a mandatory question. */
async function createChoir() {
  groups += 1
  // In a URL, such a code has to be encoded.
  const shortCode = `CHOIR#${groups}`
  const settings: GroupSettingsInput = {
    shortCode,
    protectionLevel: 'public',
    customSignupFields: [
      { id: 'voice', index: 0, type: 'shortanswer', prompt: 'Which voice do you sing?', required: true, showOnSignup: true },
    ],
  }
  const { createGroup } = await sendQuery(RUTH, CreateGroup, { input: { name: `Night Choir ${groups}`, settings } })
  return { shortCode, home: `${baseUrl}/g/${createGroup!._id}` }
}

const codeFor = (phone: string) => waitForMessage(phone, /code is (\d{4})/)

const field = (page: Page, label: string) => page.getByLabel(label, { exact: true })

async function choosePassword(page: Page, password: string) {
  for (const label of ['Password', 'Repeat password']) await field(page, label).fill(password)
  await press(page, 'Next')
}

async function fillInProfile(page: Page, firstName: string) {
  await field(page, 'First name').fill(firstName)
  await field(page, 'Last name').fill('Lopes')
  await field(page, 'About you').fill('I sing in the shower.')
  await press(page, 'Next')
}

async function acceptTerms(page: Page) {
  for (const box of await page.getByRole('checkbox').all()) await box.dblclick()
}

async function logInByEmail(page: Page, email: string, password: string) {
  await field(page, 'Email').fill(email)
  await field(page, 'Password').fill(password)
  await press(page, 'Log in')
}

async function signUpByPhone(page: Page, phone: string, name: string) {
  await field(page, 'Phone number').fill(phone.slice(2))
  await press(page, 'Send me a code')
  await page.getByLabel('Digit 1').waitFor()
  await page.keyboard.type(await codeFor(phone))
  await press(page, 'Confirm')
  await fillInProfile(page, name)
  await press(page, 'Next')
  await press(page, 'Next')
  await acceptTerms(page)
  await press(page, 'Sign up')
}

browserTest('a visitor signs up for a group and answers its question', async ({ open }) => {
  const { shortCode, home } = await createChoir()
  const page = await open(`/signup-group/${encodeURIComponent(shortCode)}`)

  await press(page, 'Sign up with your email')
  // The form appears above the button, where screen reader users wouldn't look for it.
  await page.locator('h1:focus').waitFor()
  await field(page, 'Email').fill(RUTH.email)
  await page.getByText('Email already exists.').waitFor()
  expect(await page.getByRole('button', { name: 'Next' }).isDisabled()).toBe(true)
  await field(page, 'Email').fill(`ines-${process.pid}@example.org`)
  await choosePassword(page, 'kingfisher')
  await page.getByText('Use at least 8 characters').waitFor()
  await choosePassword(page, 'Kingfisher-9')

  await fillInProfile(page, 'Inês')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, 'Add a picture of yourself')])
  await chooser.setFiles({ name: 'choir.heic', mimeType: 'image/heic', buffer: Buffer.from('a format that browsers do not know') })
  await page.getByText('Please choose a JPEG or PNG file.').waitFor()
  await press(page, 'Skip')
  await press(page, 'Next')
  await page.getByText('Missing required field').waitFor()
  await page.getByLabel('Which voice do you sing?').fill('Alto')
  await press(page, 'Next')
  await press(page, 'Next')
  await press(page, 'Sign up')
  await page.getByText('Please confirm your age.').waitFor()
  expect(await page.locator('[role="checkbox"]:focus').count()).toBe(1)
  await acceptTerms(page)
  await page.getByRole('button', { name: 'Sign up', exact: true }).dblclick()
  await page.waitForURL(home)
  const { groupById } = await sendQuery(RUTH, GroupMembership, { _id: home.split('/').at(-1)! })
  expect(groupById?.members?.results?.map(({ profile }) => profile?.full_name)).toEqual(['Inês Lopes'])
  await page.reload()
  await page.getByRole('link', { name: 'Messages' }).waitFor()
})

browserTest(
  'a person invited by email whose link is incomplete joins the group once they have confirmed their address',
  async ({ open }) => {
    const group = await createGroup('Bell Ringers', { protectionLevel: 'secret' })
    const groupId = group._id
    const email = `ida-${process.pid}@example.org`
    await sendQuery(RUTH, BulkInviteUsersByEmail, { input: { groupId, emailAndNames: [{ email }] } })
    const invitationLink = () => waitForMessage(email, /href="([^"]+)/)

    // The links in emails from earlier releases don't have this parameter, which confirms the address.
    const page = await open((await invitationLink()).replace(baseUrl, '').replace(/&(amp;)?invitation=[^&]*/, ''), PHONE)
    await expect.poll(() => field(page, 'Email').inputValue()).toBe(email)
    await choosePassword(page, 'Kingfisher-9')
    await fillInProfile(page, 'Ida')
    await page.getByRole('button', { name: 'Next', exact: true }).dblclick()
    await page.getByText('Who may see your profile?').waitFor()
    await press(page, 'Next')
    await acceptTerms(page)
    await press(page, 'Sign up')
    await page.waitForURL(`**/g/${groupId}`)
    await page.getByText('Open the link we sent to your email address to join.').waitFor()

    // The email is opened on another device, where the user has to log in before the confirmation counts.
    const computer = await open('/verify-email/expired')
    await logInByEmail(computer, email, 'Kingfisher-9')
    await press(computer, 'Send the email again')
    await computer.getByText('An email is on its way').waitFor()
    await computer.goto(await invitationLink())
    await press(computer, 'Confirm')
    await computer.getByText('Your email address is confirmed.').waitFor()
    await computer.waitForURL('**/home')
    await press(computer, 'Groups')
    await computer.getByRole('button', { name: 'Bell Ringers' }).waitFor()
    const { groupById } = await sendQuery(RUTH, GroupMembership, { _id: groupId })
    expect([groupById?.members?.results?.length, groupById?.emailInvites]).toEqual([1, []])
  },
)

browserTest('going back during the sign-up keeps all input', async ({ open }) => {
  const page = await open('/join', PHONE)
  await page.getByRole('link', { name: 'Sign up without one' }).click()
  await press(page, 'Sign up with your email')
  await field(page, 'Email').fill(`una-${process.pid}@example.org`)
  await choosePassword(page, 'Kingfisher-9')
  await field(page, 'First name').fill('Una')
  await page.goBack()
  await field(page, 'Email').waitFor()
  await page.goForward()
  expect(await field(page, 'First name').inputValue()).toBe('Una')

  await page.goBack()
  await page.goBack()
  await field(page, 'Group code').waitFor()
  await page.goForward()
  await field(page, 'Email').waitFor()
  expect(await Promise.all(['Email', 'Password'].map((label) => field(page, label).inputValue()))).toEqual([
    `una-${process.pid}@example.org`,
    '',
  ])
})

browserTest('a visitor with a shared link signs up by phone and posts in the group', async ({ open }) => {
  const noticeboard = '/s/harbour-commons/channels/noticeboard'
  const phone = `+1212${String(process.pid).padStart(7, '5')}`
  const page = await open(noticeboard, PHONE)
  await page.getByRole('link', { name: 'Log in' }).click()
  await page.getByRole('link', { name: 'Join' }).click()
  await page.getByRole('link', { name: 'Sign up without one' }).click()
  await page.waitForURL(`**/signup?returnTo=${noticeboard}`)
  await page.goto(baseUrl + noticeboard)
  await page.locator('.postbox').first().click()

  await signUpByPhone(page, phone, 'Lina')
  await page.waitForURL(baseUrl + noticeboard)

  await page.locator('.postbox').first().click()
  await page.locator('.composer .ProseMirror').click()
  await page.keyboard.insertText('Hello, everybody!')
  await press(page, 'Post')
  await page.locator('.content-card-container').getByText('Hello, everybody!').waitFor()
})

browserTest('a logged-in user who is not a member can join a group from the channel where they want to post', async ({ open }) => {
  const person = await signUp('Olga Berg')
  const page = await open('/login?mode=email&returnTo=/s/harbour-commons/channels/noticeboard')
  await logInByEmail(page, person.email, person.password)
  const invitation = page.locator('.join-to-post')
  await invitation.getByText('Members of Harbour Commons write here.').waitFor()
  await invitation.getByRole('button', { name: 'Join' }).click()
  await page.locator('.chapter-body-header .postbox').waitFor()
})

browserTest('a user with just a phone number can sign up, log in, change the number and undo that', async ({ open }) => {
  const phone = `+1555${String(process.pid).padStart(7, '0')}`
  const page = await open('/signup-group/HARBOUR', PHONE)
  await signUpByPhone(page, phone, 'Kofi')
  await page.waitForURL('**/g/*')

  const later = await open('/login', PHONE)
  await later.route('**/api/login/sms/send', (route) => route.abort())
  await field(later, 'Phone number').fill(phone)
  await press(later, 'Send me a code')
  await later.getByText("Sorry we weren't able to send you an access code at this time. Please try again soon.").waitFor()
  await later.unroute('**/api/login/sms/send')
  await press(later, 'Send me a code')
  await later.getByLabel('Digit 1').waitFor()
  const code = await codeFor(phone)
  await later.keyboard.type(code === '0000' ? '1111' : '0000')
  await press(later, 'Confirm')
  await later.getByText('This code is wrong or has expired.').waitFor()
  await later.getByLabel('Digit 1').focus()
  await later.keyboard.type(code)
  await press(later, 'Confirm')
  await later.waitForURL('**/home')

  const newPhone = phone.replace('+1555', '+1556')
  await later.goto(`${baseUrl}/phone`)
  await field(later, 'Phone number').fill(newPhone)
  await press(later, 'Send me a code')
  await later.getByLabel('Digit 1').waitFor()
  await later.keyboard.type(await codeFor(newPhone))
  await press(later, 'Confirm')
  await later.getByRole('link', { name: 'Back to profile' }).waitFor()
  await page.goto(await waitForMessage(phone, /https?:[^\s"<]+\/reset\/phone\/[^\s"<]+/))
  // On a slow connection, the server rejects queries while the page is still logging out.
  await holdRequests(page, '**/api/login/end')
  await Promise.all([page.waitForRequest('**/api/login/end'), press(page, 'Undo the change')])
  await leaveWindowForMinute(page)
  await page.getByText('Your phone number is back.').waitFor()
  await later.reload()
  await later.waitForURL('**/login**')
})

browserTest('logging in leads back to the requested page, but never to another site', async ({ open }) => {
  const { email, password } = await signUp('Ada Lund')
  const { home } = await createChoir()
  const page = await open(`/login?returnTo=${home.replace(baseUrl, '')}`)
  await press(page, 'Log in with email and password')
  await page.locator('h1:focus').waitFor()
  await logInByEmail(page, email, 'Kingfisher-8')
  await page.getByRole('main').getByText('The email address or the password is wrong.').waitFor()
  await logInByEmail(page, email, password)
  await page.waitForURL(home)

  const redirected = await open('/login?mode=email&returnTo=//example.org')
  await logInByEmail(redirected, email, password)
  await redirected.waitForURL(`${baseUrl}/home`)
  // Wait until all data for the new user has loaded.
  await redirected.locator('.home-feed .content-card-container').first().waitFor()
  expect(await redirected.getByText('Sorry, unable to load user.').count()).toBe(0)
})

browserTest.for([
  { width: 'wide', size: DESKTOP },
  { width: 'phone', size: PHONE },
])('a group is found by its code ($width)', async ({ size }, { open }) => {
  const page = await open('/join', size)
  const code = field(page, 'Group code')
  await code.fill('nowhere')
  await press(page, 'Next')
  await page.getByText('No group has the code "NOWHERE".').waitFor()
  await code.fill(' river ')
  await press(page, 'Next')
  await page.getByRole('heading', { name: 'River Commons' }).waitFor()
  await page.getByRole('link', { name: 'Join this group' }).click()
  await page.waitForURL('**/signup-group/RIVER/**')
  await page.getByRole('heading', { name: 'Come down to the river' }).waitFor()
})

browserTest('a registered user joins a group and answers its questions', async ({ open }) => {
  const { shortCode, home } = await createChoir()
  const { email, password } = await signUp('Ben Carter')
  const page = await open(`/signup-group/${encodeURIComponent(shortCode)}?mode=email`)
  await page.getByRole('main').getByRole('link', { name: 'Log in' }).click()
  await logInByEmail(page, email, password)
  await page.getByRole('link', { name: 'Join this group' }).click()
  await page.getByLabel('Which voice do you sing?').fill('Bass')
  await press(page, 'Next')
  await page.getByRole('heading', { name: 'Optimization Questions' }).waitFor()
  await press(page, 'Skip')
  await press(page, 'Join this group')
  await page.waitForURL(home)
})

browserTest('a logged-in person joins a private group by its code, although their news shows a post from it', async ({ openAs }) => {
  const olga = await signUp('Olga Falk')
  const page = await openAs(olga, '/settings')
  // The news arrives later than the group.
  await Promise.all([waitForResult(page, 'PaginatedNewsFeed'), page.goto(`${baseUrl}/signup-group/RIVER`)])
  await page.getByLabel('Do you have rubber boots?').click()
  for (const button of ['Yes', 'Done', 'Next', 'Skip', 'Join this group']) await press(page, button)
  await page.waitForURL(/\/g\/[0-9a-f]{24}$/)
  const { groupById } = await sendQuery(olga, GroupById, { _id: page.url().split('/').at(-1)! })
  expect(groupById?.groupActionsAllowed).toContain('leaveGroup')
})

browserTest('a password reset link works only once', async ({ open }) => {
  const person = await signUp('Cleo Adams')
  await sendQuery(person, SendPasswordResetForEmail, { email: person.email, host: 'elsewhere.example' })
  expect(await latestMessageTo(person.email)).not.toContain('elsewhere')

  const page = await open('/reset')
  await field(page, 'Email').fill(person.email)
  await press(page, 'Send me a link')
  await page.getByText('a link is on its way').waitFor()
  const link = await waitForMessage(person.email, /https?:\/\/[^\s"<]+\/reset\/password\/[^\s"<]+/)

  async function choose(password: string) {
    await page.goto(link)
    await field(page, 'New password').fill(password)
    await field(page, 'Repeat new password').fill(password)
    await press(page, 'Change password')
  }
  await choose('Heron-1234')
  await page.getByText('Your new password is set.').waitFor()
  expect(await field(page, 'Email').inputValue()).toBe(person.email)
  await choose('Heron-5678')
  await page.getByText('This link is no longer valid.').waitFor()
  await page.getByRole('link', { name: 'Send me a new link' }).click()
  await page.waitForURL('**/reset')

  await page.goto(`${baseUrl}/login?mode=email`)
  await logInByEmail(page, person.email, 'Heron-1234')
  await page.waitForURL('**/home')
})

browserTest('a user who joined with just a name keeps the account by claiming it', async ({ open }) => {
  const participants = await Promise.all(
    [RUTH, await signUp('Ada Lund')].map(async (person) => (await sendQuery(person, CurrentUserSimple, {})).currentUser!._id),
  )
  const { createMessageThread } = await sendQuery(RUTH, CreateMessageThread, { input: { participants, displayName: 'Boat crew' } })
  const page = await open(`/messages/join/${createMessageThread!._id}`)
  await field(page, 'NAME').fill('Dora')
  await press(page, 'Join Chat')
  await page.waitForURL('**/messages/*')
  const widthOf = async (selector: string) => (await page.locator(selector).boundingBox())!.width
  expect(await widthOf('.claim-account-warning')).toBe(await widthOf('.messages-page'))
  await page.goto(`${baseUrl}/home`)
  await page.locator('#profile-image-button').click()
  await press(page, 'Log out')
  await page.getByText('Log out and lose your account?').waitFor()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Claim Account' }).click()
  const form = page.getByRole('dialog', { name: 'Finish Signing Up' })
  await form.getByLabel('Email').fill(RUTH.email)
  await form.getByLabel('Password').fill('Kingfisher-9')
  await form.getByRole('button', { name: 'Claim Account' }).click()
  await form.getByText('Email already exists').waitFor()
  await form.getByLabel('Email').fill('kept@example.org')
  await form.getByRole('button', { name: 'Claim Account' }).click()
  await form.waitFor({ state: 'detached' })
  await page.getByText('This is an unclaimed account.').waitFor({ state: 'hidden' })
})
