import type { Page } from 'playwright-core'
import { CreateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import {
  AddPhoneToUser,
  AddUserToGroup,
  ConfirmIdentity,
  CreateGroup,
  CreateProduct,
  CreateStripeConnectedAccount,
  SendSmsVerificationCode,
} from 'qv-core/graphql/user/generated/mutations'
import { CurrentUserSimple } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  button,
  createGroup,
  holdRequests,
  idOf,
  logIn,
  PHONE,
  RUTH,
  sendQuery,
  signUp,
  waitForMessage,
} from './browserTest'

/** Creates a group that can sell, and its product. */
async function openShop(
  name: string,
  subtype: 'event' | 'general',
  product: { name: string; price: number; type?: string; coupons?: object[] },
) {
  const { createGroup } = await sendQuery(RUTH, CreateGroup, { input: { name, subtype, settings: { protectionLevel: 'public' } } })
  const groupId = createGroup!._id
  const account = { groupId, email: RUTH.email, country: 'US' }
  const { onboardGroupConnectedAccount } = await sendQuery(RUTH, CreateStripeConnectedAccount, { input: account })
  await fetch(`${onboardGroupConnectedAccount!.url}?complete`, { method: 'POST', redirect: 'manual' })
  await sendQuery(RUTH, CreateProduct, { input: { ...product, fulfillment: { groupId } } })
  return groupId
}

/** Creates an event with tickets for $25, or half price with a coupon. */
async function announceConcert() {
  const coupons = [{ name: 'Friends', code: 'FRIENDS', percentage: 0.5 }]
  return `/g/${await openShop('Barn Concert', 'event', { name: 'A seat', price: 2500, coupons })}`
}

/** Buttons of an open dialog come after those of the page. */
const pressLast = (page: Page, name: string) => button(page, name).last().click()

async function buyAsGuest(page: Page) {
  await pressLast(page, 'Tickets')
  await pressLast(page, 'Purchase')
  await pressLast(page, 'Continue as Guest')
}

async function fillInCustomer(page: Page, name: string, email: string, phone: string) {
  await page.getByLabel('Name').fill(name)
  await page.getByLabel('Email').fill(email)
  await page.getByRole('textbox', { name: 'Phone number' }).fill(phone)
}

async function payWith(page: Page, number: string, action = 'Place Order') {
  await page.getByLabel('Card Number').fill(number)
  await page.getByLabel('MM/YY').fill('12/40')
  await page.getByLabel('CVC').fill('123')
  await pressLast(page, action)
}

browserTest('two tickets are bought with a coupon, and one is transferred to a friend', async ({ open }) => {
  const event = await announceConcert()
  const page = await open(event)
  await logIn(page, await signUp('Ida Lopes'))
  await pressLast(page, 'Tickets')
  await pressLast(page, 'Purchase')
  await pressLast(page, 'More')
  // Scrolling over the number of tickets doesn't change it.
  await page.getByPlaceholder('qty').click()
  await page.mouse.wheel(0, -100)
  await page.locator('[type=number]:focus').waitFor({ state: 'detached' })
  await page.getByRole('textbox', { name: 'Phone number' }).fill('2025550143')
  const release = await holdRequests(page, '**/graphql', 'ValidateCoupon')
  await page.getByLabel('Discount Code').fill('friends')
  await pressLast(page, 'Apply')
  // Continue while the coupon code is still being checked.
  await pressLast(page, 'Continue')
  release()

  await payWith(page, '4000000000000002')
  await page.getByText('Your card was declined.').waitFor()
  expect(await page.locator('.shop-total').innerText()).toContain('$25.00')
  await payWith(page, '4242424242424242')
  await pressLast(page, 'Transfer Tickets')
  await pressLast(page, 'Email')
  const friend = `friend-${process.pid}@example.org`
  await page.getByLabel('Enter Email').fill('friend')
  await pressLast(page, 'Save and Share')
  await page.getByText('This is not an email address.').waitFor()
  await page.getByLabel('Enter Email').fill(friend)
  await pressLast(page, 'Save and Share')

  const link = await waitForMessage(friend, /\/claim-ticket\/\w+\/\w+/)
  const friendsPage = await open(link, PHONE)
  await logIn(friendsPage, await signUp('Otto Berg'))
  await pressLast(friendsPage, 'Claim Ticket')
  await pressLast(friendsPage, 'Ok')
  await friendsPage.getByText('Ticket Claimed Successfully!').waitFor()
  // The friend opens the same link again later.
  await friendsPage.goto(baseUrl + link)
  await friendsPage.getByText('Your tickets').waitFor()
  await page.goto(baseUrl + link)
  await page.getByText('already been claimed').waitFor()
})

browserTest('closing the ticket form asks for confirmation if it contains an unsaved ticket', async ({ open }) => {
  const event = await announceConcert()
  const page = await open(event)
  await logIn(page, RUTH)
  await pressLast(page, 'Group menu')
  await page.getByRole('menuitem', { name: 'Edit Tickets' }).click()
  await pressLast(page, 'New Ticket')
  await page.getByLabel('Name').fill('A box')
  await page.getByLabel('Price').fill('90')
  await pressLast(page, 'Add New Discount Code')
  await page.getByRole('textbox', { name: 'Name *', exact: true }).fill('Early birds')
  await page.getByRole('textbox', { name: 'Code' }).fill('early')
  await page.getByRole('textbox', { name: 'Discount' }).fill('7,5')
  await pressLast(page, 'Add')
  await page.getByText('7.5% off').waitFor()
  await pressLast(page, 'Add New Discount Code')
  await page.getByRole('textbox', { name: 'Code' }).fill('late')
  await pressLast(page, 'Go Back')
  await pressLast(page, 'Discard')
  await pressLast(page, 'Cancel')
  await pressLast(page, 'Keep writing')
  await pressLast(page, 'Add')
  await pressLast(page, 'Merchant')
  await pressLast(page, 'Tickets')
  await pressLast(page, 'Close')
  await page.getByText('Are you sure you want to cancel without saving?').waitFor()
  await pressLast(page, 'Keep writing')
  await pressLast(page, 'Update Tickets')
  await page.getByRole('dialog', { name: 'Sales' }).waitFor({ state: 'detached' })
  await pressLast(page, 'Group menu')
  await page.getByRole('menuitem', { name: 'Edit Tickets' }).click()
  await page.getByText('A box').waitFor()
})

browserTest('a group sets up its merchant account and then sells memberships', async ({ open }) => {
  const group = await createGroup('Clay Club')
  const page = await open(`/g/${group._id}`)
  await logIn(page, RUTH)
  const openSales = async () => {
    await pressLast(page, 'Group menu')
    await page.getByRole('menuitem', { name: 'Edit Subscriptions' }).click()
  }
  await openSales()
  await pressLast(page, 'Get Started')
  await page.getByLabel('What country').selectOption('NL')
  await pressLast(page, 'Next')
  await page.getByLabel('Email').fill('clay')
  await pressLast(page, 'Next')
  await page.getByText('Please enter your email address.').waitFor()
  await page.getByLabel('Email').fill(RUTH.email)
  await pressLast(page, 'Next')
  await page.getByText('Step 3 of 3').first().waitFor()
  await pressLast(page, 'Continue')
  await pressLast(page, 'Complete')
  await page.getByText('Great! Your Merchant Account is all setup.').waitFor()
  await pressLast(page, 'Close')

  await openSales()
  await pressLast(page, 'New Subscription')
  await page.getByLabel('Subscription Name').fill('A month of clay')
  await page.getByLabel('Price').fill('25')
  await pressLast(page, 'Add')
  await pressLast(page, 'Create Subscriptions')
  await page.getByRole('dialog', { name: 'Sales' }).waitFor({ state: 'detached' })
  await openSales()
  await pressLast(page, 'Edit')
  await page.getByRole('dialog', { name: 'A month of clay' }).getByRole('button', { name: 'Delete' }).click()
  await pressLast(page, 'Update Subscriptions')
  await page.getByRole('dialog', { name: 'Sales' }).waitFor({ state: 'detached' })
  await openSales()
  await page.getByRole('button', { name: 'New Subscription' }).waitFor()
})

browserTest('a subscriber who has become an administrator can still cancel the subscription', async ({ open }) => {
  const groupId = await openShop('Wheel Club', 'general', { name: 'A month', price: 2400, type: 'GROUP_SUBSCRIPTION' })
  const subscriber = await signUp('Sam Potter')
  const page = await open(`/g/${groupId}`)
  await logIn(page, subscriber)
  await pressLast(page, 'Subscribe')
  await page.getByRole('textbox', { name: 'Phone number' }).fill('2025550145')
  await pressLast(page, 'Continue')
  await payWith(page, '4242424242424242', 'Subscribe')
  await pressLast(page, 'Done')
  const { currentUser } = await sendQuery(subscriber, CurrentUserSimple, {})
  await sendQuery(RUTH, AddUserToGroup, { groupId, userId: currentUser!._id, admin: true })
  await page.goto(`${baseUrl}/u/profile?tab=purchases`)
  await pressLast(page, 'Manage Membership')
  await pressLast(page, 'Cancel Subscription')
  await button(page, 'Keep it').waitFor()
  await pressLast(page, 'Cancel Subscription')
  await page.getByText(/Subscription cancelled, ends/).waitFor()
})

browserTest('a guest buys a ticket and finds it in the account they create later', async ({ open }) => {
  const event = await announceConcert()
  const page = await open(event, PHONE)
  await buyAsGuest(page)
  const email = `guest-${process.pid}@example.org`
  await page.getByLabel('Name').fill('The previous guest')
  await pressLast(page, 'Close')
  await buyAsGuest(page)
  expect(await page.getByLabel('Name').inputValue()).toBe('')
  await fillInCustomer(page, 'Gus Moreau', email, '2025550144')
  await page.reload()
  await buyAsGuest(page)
  expect(await page.getByLabel('Name').inputValue()).toBe('Gus Moreau')
  await pressLast(page, 'Continue')
  await pressLast(page, 'Go Back')
  await pressLast(page, 'Continue')
  await payWith(page, '4242424242424242')
  await page.getByRole('heading', { name: 'Payment Complete!' }).waitFor()

  const link = baseUrl + (await waitForMessage(email, /\/claim-account\/[^\s<"]+/))
  await page.goto(link)
  await page.getByLabel('Password', { exact: true }).fill('Kingfisher-9')
  await page.getByLabel('Repeat password').fill('Kingfisher-9')
  await pressLast(page, 'Next')
  await page.getByLabel('About you').fill('I like barns.')
  await pressLast(page, 'Next')
  await pressLast(page, 'Skip')
  await page.getByText('Who may see your profile?').waitFor()
  await pressLast(page, 'Next')
  await page.getByText('I am old enough').waitFor()
  for (const consent of await page.getByRole('checkbox').all()) await consent.check()
  await pressLast(page, 'Sign up')
  await page.getByText('Your tickets').waitFor()
  await page.evaluate(() => localStorage.clear())
  await page.goto(link)
  await page.getByLabel('Email').fill(email)
  await page.getByLabel('Password').fill('Kingfisher-9')
  await pressLast(page, 'Log in')
  await page.getByText('Your tickets').waitFor()
})

browserTest('a guest who logs in in another tab before paying is told where to find the purchase', async ({ open }) => {
  const page = await open(await announceConcert())
  await buyAsGuest(page)
  await fillInCustomer(page, 'Ada Holm', `ada-${process.pid}@example.org`, '2025550146')
  await pressLast(page, 'Continue')
  await page.getByLabel('Card Number').waitFor()
  const otherTab = await page.context().newPage()
  await otherTab.goto(baseUrl)
  await logIn(otherTab, await signUp('Ada Holm'))
  await payWith(page, '4242424242424242')
  await page.getByText('We have sent you an email').waitFor()
})

browserTest('a guest of a conversation claims their account at the checkout, and then goes on', async ({ open }) => {
  const participants = await Promise.all([RUTH, await signUp('Ada Lund')].map(idOf))
  const { createMessageThread } = await sendQuery(RUTH, CreateMessageThread, { input: { participants, displayName: 'Boat crew' } })
  const page = await open(`/messages/join/${createMessageThread!._id}`)
  await page.getByLabel('NAME').fill('Dora')
  await pressLast(page, 'Join Chat')
  await page.waitForURL('**/messages/*')
  await page.goto(baseUrl + (await announceConcert()))
  await pressLast(page, 'Tickets')
  await pressLast(page, 'Purchase')
  await page.getByRole('dialog', { name: 'Checkout' }).getByRole('button', { name: 'Claim Account' }).click()
  await page.getByLabel('Email').fill(`dora-${process.pid}@example.org`)
  await page.getByLabel('Password').fill('Kingfisher-9')
  await pressLast(page, 'Claim Account')
  await page.getByText('Customer Details').waitFor()
})

browserTest('a guest whose phone number belongs to an account is sent to its login', async ({ open }) => {
  const phone = `+1415${String(process.pid).padStart(7, '5')}`
  const owner = await signUp('Nils Holm')
  await sendQuery(owner, SendSmsVerificationCode, { input: { phone, forLogin: false } })
  const input = { phone, code: await waitForMessage(phone, /code is (\d{4})/) }
  const { confirmIdentity: proof } = await sendQuery(owner, ConfirmIdentity, { password: owner.password })
  await sendQuery(owner, AddPhoneToUser, { input }, { 'Identity-Proof': proof! })

  const page = await open(await announceConcert())
  await buyAsGuest(page)
  await fillInCustomer(page, 'Nils Holm', `other-${process.pid}@example.org`, phone)
  await pressLast(page, 'Continue')
  await page.locator('.shop-customer').getByText('Phone already exists.').waitFor()
  await pressLast(page, 'Login to Continue')
  await page.waitForURL(/login\?mode=phone&returnTo=/)
})

browserTest('the cart is kept when the buyer logs in during the purchase', async ({ open }) => {
  const page = await open(await announceConcert())
  const buyer = await signUp('Mia Stone')
  await buyAsGuest(page)
  await pressLast(page, 'More')
  await page.getByLabel('Discount Code').fill('friends')
  await pressLast(page, 'Apply')
  await page.getByLabel('Email').fill(buyer.email)
  await pressLast(page, 'Login to Continue')
  await page.getByLabel('Email', { exact: true }).fill(buyer.email)
  await page.getByLabel('Password').fill(buyer.password)
  await pressLast(page, 'Log in')
  await page.locator('.shop-total', { hasText: '$50.00 $25.00' }).waitFor()
  await pressLast(page, 'Cancel')
  await page.waitForURL(/\/g\/\w+$/)
})
