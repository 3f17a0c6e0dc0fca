import type { Page } from 'playwright-core'
import {
  AddPhoneToUser,
  CreateGroup,
  CreateProduct,
  CreateStripeConnectedAccount,
  SendSmsVerificationCode,
} from 'qv-core/graphql/user/generated/mutations'
import { expect } from 'vitest'
import { baseUrl, browserTest, logIn, PHONE, sendQuery, signUp, waitForMessage } from './browserTest'

const ruth = { name: 'Ruth', email: 'ruth@greenvalley.example', password: 'Kingfisher-9' }

/** Creates an event with tickets for $25, or half price with a coupon. */
async function announceConcert() {
  const { createGroup } = await sendQuery(ruth, CreateGroup, {
    input: { name: 'Barn Concert', subtype: 'event', settings: { protectionLevel: 'public' } },
  })
  const groupId = createGroup!._id
  const account = { groupId, email: ruth.email, country: 'US' }
  const { onboardGroupConnectedAccount } = await sendQuery(ruth, CreateStripeConnectedAccount, { input: account })
  await fetch(`${onboardGroupConnectedAccount!.url}?complete`, { method: 'POST', redirect: 'manual' })
  const coupons = [{ name: 'Friends', code: 'FRIENDS', percentage: 0.5 }]
  await sendQuery(ruth, CreateProduct, { input: { name: 'A seat', price: 2500, fulfillment: { groupId }, coupons } })
  return `/g/${groupId}`
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()

async function payWith(page: Page, number: string) {
  await page.getByLabel('Card Number').fill(number)
  await page.getByLabel('MM/YY').fill('12/40')
  await page.getByLabel('CVC').fill('123')
  await press(page, 'Place Order')
}

browserTest('two tickets are bought with a coupon, and one is transferred to a friend', async ({ open }) => {
  const event = await announceConcert()
  const page = await open(event)
  await logIn(page, await signUp('Ida Lopes'))
  await press(page, 'Tickets')
  await press(page, 'Purchase')
  await press(page, 'More')
  await page.getByRole('textbox', { name: 'Phone number' }).fill('2025550143')
  await page.route('**/graphql', async (route) => {
    if (route.request().postData()?.includes('ValidateCoupon')) await page.waitForTimeout(500)
    await route.fallback()
  })
  await page.getByLabel('Discount Code').fill('friends')
  await press(page, 'Apply')
  // While the code is still being checked.
  await press(page, 'Continue')

  await payWith(page, '4000000000000002')
  await page.getByText('Your card was declined.').waitFor()
  expect(await page.locator('.shop-total').innerText()).toContain('$25.00')
  await payWith(page, '4242424242424242')
  await press(page, 'Transfer Tickets')
  await press(page, 'Email')
  const friend = `friend-${process.pid}@example.org`
  await page.getByLabel('Enter Email').fill('friend')
  await press(page, 'Save and Share')
  await page.getByText('This is not an email address.').waitFor()
  await page.getByLabel('Enter Email').fill(friend)
  await press(page, 'Save and Share')

  const letter = await waitForMessage(friend, /\/claim-ticket\/\w+\/\w+/)
  const friendsPage = await open(letter, PHONE)
  await logIn(friendsPage, await signUp('Otto Berg'))
  await press(friendsPage, 'Claim Ticket')
  await press(friendsPage, 'Ok')
  await friendsPage.getByText('Ticket Claimed Successfully!').waitFor()
  // The friend opens the same link again later.
  await friendsPage.goto(baseUrl + letter)
  await friendsPage.getByText('Your tickets').waitFor()
  await page.goto(baseUrl + letter)
  await page.getByText('already been claimed').waitFor()
})

browserTest('closing the form with a new ticket asks for confirmation', async ({ open }) => {
  const event = await announceConcert()
  const page = await open(event)
  await logIn(page, ruth)
  await press(page, 'Group menu')
  await page.getByRole('menuitem', { name: 'Edit Tickets' }).click()
  await press(page, 'New Ticket')
  await page.getByLabel('Name').fill('A box')
  await page.getByLabel('Price').fill('90')
  await press(page, 'Add New Discount Code')
  await page.getByRole('textbox', { name: 'Code' }).fill('early')
  await press(page, 'Go Back')
  await press(page, 'Discard')
  await press(page, 'Cancel')
  await press(page, 'Keep writing')
  await press(page, 'Add')
  await press(page, 'Merchant')
  await press(page, 'Tickets')
  await press(page, 'Close')
  await page.getByText('Are you sure you want to cancel without saving?').waitFor()
  await press(page, 'Keep writing')
  await press(page, 'Update Tickets')
  await page.getByRole('dialog', { name: 'Sales' }).waitFor({ state: 'detached' })
  await press(page, 'Group menu')
  await page.getByRole('menuitem', { name: 'Edit Tickets' }).click()
  await page.getByText('A box').waitFor()
})

browserTest('a group sets up its merchant account and then sells memberships', async ({ open }) => {
  const { createGroup } = await sendQuery(ruth, CreateGroup, { input: { name: 'Clay Club', settings: { protectionLevel: 'public' } } })
  const page = await open(`/g/${createGroup!._id}`)
  await logIn(page, ruth)
  const openSales = async () => {
    await press(page, 'Group menu')
    await page.getByRole('menuitem', { name: 'Edit Subscriptions' }).click()
  }
  await openSales()
  await press(page, 'Get Started')
  await page.getByLabel('What country').selectOption('NL')
  await press(page, 'Next')
  await page.getByLabel('Email').fill('clay')
  await press(page, 'Next')
  await page.getByText('Please enter your email address.').waitFor()
  await page.getByLabel('Email').fill(ruth.email)
  await press(page, 'Next')
  await page.getByText('Step 3 of 3').first().waitFor()
  await press(page, 'Continue')
  await press(page, 'Complete')
  await page.getByText('Great! Your Merchant Account is all setup.').waitFor()
  await press(page, 'Close')

  await openSales()
  await press(page, 'New Subscription')
  await page.getByLabel('Subscription Name').fill('A month of clay')
  await page.getByLabel('Price').fill('25')
  await press(page, 'Add')
  await press(page, 'Create Subscriptions')
  await page.getByRole('dialog', { name: 'Sales' }).waitFor({ state: 'detached' })
  await openSales()
  await press(page, 'Edit')
  await page.getByRole('dialog', { name: 'A month of clay' }).getByRole('button', { name: 'Delete' }).click()
  await press(page, 'Update Subscriptions')
  await page.getByRole('dialog', { name: 'Sales' }).waitFor({ state: 'detached' })
  await openSales()
  await page.getByRole('button', { name: 'New Subscription' }).waitFor()
})

browserTest('a guest buys a ticket and finds it in the account they create later', async ({ open }) => {
  const event = await announceConcert()
  const page = await open(event, PHONE)
  async function buyAsGuest() {
    await press(page, 'Tickets')
    await press(page, 'Purchase')
    await press(page, 'Continue as Guest')
  }
  await buyAsGuest()
  const email = `guest-${process.pid}@example.org`
  await page.getByLabel('Name').fill('The previous guest')
  await press(page, 'Close')
  await buyAsGuest()
  expect(await page.getByLabel('Name').inputValue()).toBe('')
  await page.getByLabel('Name').fill('Gus Moreau')
  await page.getByLabel('Email').fill(email)
  await page.getByRole('textbox', { name: 'Phone number' }).fill('2025550144')
  await page.reload()
  await buyAsGuest()
  expect(await page.getByLabel('Name').inputValue()).toBe('Gus Moreau')
  await press(page, 'Continue')
  await press(page, 'Go Back')
  await press(page, 'Continue')
  await payWith(page, '4242424242424242')
  await page.getByText('Payment Complete!').waitFor()

  const letter = baseUrl + (await waitForMessage(email, /\/claim-account\/[^\s<"]+/))
  await page.goto(letter)
  await page.getByLabel('Password', { exact: true }).fill('Kingfisher-9')
  await page.getByLabel('Repeat password').fill('Kingfisher-9')
  await press(page, 'Next')
  await page.getByLabel('About you').fill('I like barns.')
  await press(page, 'Next')
  await press(page, 'Skip')
  await page.getByText('Who may see your profile?').waitFor()
  await press(page, 'Next')
  await page.getByText('I am old enough').waitFor()
  for (const consent of await page.getByRole('checkbox').all()) await consent.check()
  await press(page, 'Sign up')
  await page.getByText('Your tickets').waitFor()
  await page.evaluate(() => localStorage.clear())
  await page.goto(letter)
  await page.getByLabel('Email').fill(email)
  await page.getByLabel('Password').fill('Kingfisher-9')
  await press(page, 'Log in')
  await page.getByText('Your tickets').waitFor()
})

browserTest('a guest whose phone number belongs to an account is sent to its login', async ({ open }) => {
  const phone = `+1415${String(process.pid).padStart(7, '5')}`
  const owner = await signUp('Nils Holm')
  await sendQuery(owner, SendSmsVerificationCode, { input: { phone, forLogin: false } })
  await sendQuery(owner, AddPhoneToUser, {
    input: { phone, code: await waitForMessage(phone, /code is (\d{4})/) },
    password: owner.password,
  })

  const page = await open(await announceConcert())
  await press(page, 'Tickets')
  await press(page, 'Purchase')
  await press(page, 'Continue as Guest')
  await page.getByLabel('Name').fill('Nils Holm')
  await page.getByLabel('Email').fill(`other-${process.pid}@example.org`)
  await page.getByRole('textbox', { name: 'Phone number' }).fill(phone)
  await press(page, 'Continue')
  await page.locator('.shop-customer').getByText('Phone already exists.').waitFor()
  await press(page, 'Login to Continue')
  await page.waitForURL(/login\?mode=phone&returnTo=/)
})

browserTest('the cart is kept when the buyer logs in during the purchase', async ({ open }) => {
  const page = await open(await announceConcert())
  const buyer = await signUp('Mia Stone')
  await press(page, 'Tickets')
  await press(page, 'Purchase')
  await press(page, 'Continue as Guest')
  await press(page, 'More')
  await page.getByLabel('Discount Code').fill('friends')
  await press(page, 'Apply')
  await page.getByLabel('Email').fill(buyer.email)
  await press(page, 'Login to Continue')
  await page.getByLabel('Email', { exact: true }).fill(buyer.email)
  await page.getByLabel('Password').fill(buyer.password)
  await press(page, 'Log in')
  await page.locator('.shop-total', { hasText: '$50.00 $25.00' }).waitFor()
  await press(page, 'Cancel')
  await page.waitForURL(/\/g\/\w+$/)
})
