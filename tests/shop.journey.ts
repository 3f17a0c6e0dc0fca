import type { Page } from 'playwright-core'
import { CreateGroup, CreateProduct, CreateStripeConnectedAccount } from 'qv-core/graphql/user/generated/mutations'
import { expect } from 'vitest'
import { ask, journey, logIn, mailed, PHONE, signUp } from './journey'

const ruth = { name: 'Ruth', email: 'ruth@greenvalley.example', password: 'Kingfisher-9' }

/** An event whose tickets cost $25, or half of it for friends. */
async function announceConcert() {
  const { createGroup } = await ask(ruth, CreateGroup, {
    input: { name: 'Barn Concert', subtype: 'event', settings: { protectionLevel: 'public' } },
  })
  const groupId = createGroup!._id
  const account = { groupId, email: ruth.email, country: 'US' }
  const { onboardGroupConnectedAccount } = await ask(ruth, CreateStripeConnectedAccount, { input: account })
  await fetch(`${onboardGroupConnectedAccount!.url}?complete`, { method: 'POST', redirect: 'manual' })
  const coupons = [{ name: 'Friends', code: 'FRIENDS', percentage: 0.5 }]
  await ask(ruth, CreateProduct, { input: { name: 'A seat', price: 2500, fulfillment: { groupId }, coupons } })
  return `/g/${groupId}`
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()

async function payWith(page: Page, number: string) {
  await page.getByLabel('Card Number').fill(number)
  await page.getByLabel('MM/YY').fill('12/40')
  await page.getByLabel('CVC').fill('123')
  await press(page, 'Place Order')
}

journey('two tickets are bought with a code, and one is handed on', async ({ open }) => {
  const event = await announceConcert()
  const page = await open(event)
  await logIn(page, await signUp('Ida Lopes'))
  await press(page, 'Tickets')
  await press(page, 'Purchase')
  await press(page, 'More')
  await page.getByLabel('Discount Code').fill('friends')
  await press(page, 'Apply')
  await page.getByRole('textbox', { name: 'Phone number' }).fill('2025550143')
  await press(page, 'Continue')

  await payWith(page, '4000000000000002')
  await page.getByText('Your card was declined.').waitFor()
  expect(await page.locator('.shop-total').innerText()).toContain('$25.00')
  await payWith(page, '4242424242424242')
  await press(page, 'Transfer Tickets')
  await press(page, 'Email')
  const friend = `friend-${process.pid}@example.org`
  await page.getByLabel('Enter Email').fill(friend)
  await press(page, 'Add')
  await press(page, 'Save and Share')

  const friendsPage = await open(await mailed(friend, /\/claim-ticket\/\w+\/\w+/), PHONE)
  await logIn(friendsPage, await signUp('Otto Berg'))
  await press(friendsPage, 'Claim Ticket')
  await press(friendsPage, 'Ok')
  await friendsPage.getByText('Ticket Claimed Successfully!').waitFor()
  await friendsPage.reload()
  await friendsPage.getByText('already been claimed').waitFor()
})
