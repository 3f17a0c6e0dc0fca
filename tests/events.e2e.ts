import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { EventLocationType } from 'qv-core/graphql/generated/schemaTypes'
import { AddUserToGroup, CreateGroup } from 'qv-core/graphql/user/generated/mutations'
import { CurrentUserSimple } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import { baseUrl, browserTest, button, createGroup, logIn, PHONE, RUTH, sendQuery, signUp } from './browserTest'

/** Fills in an event's title, location and time. `suggestion` is the button that selects the location. */
async function fillIn(page: Page, title: string, location: string, suggestion: string) {
  await page.locator('.event-form').getByLabel('Title').fill(title)
  await button(page, 'Location*').click()
  await page.getByPlaceholder('Enter your location').fill(location)
  await button(page, suggestion).click()
  // Wait until the dialog no longer covers the "Next" button. Playwright would scroll to reach it, which can turn it into "Publish".
  await page.getByPlaceholder('Enter your location').waitFor({ state: 'detached' })
  await button(page, 'Next').click()
  await page.getByRole('button', { name: /^Time Zone/ }).click()
  await page.getByPlaceholder('Search for a city').fill('Kathmandu')
  await page
    .getByRole('button', { name: /Nepal Time/ })
    .last()
    .click()
  // A year that is typed again replaces the first one.
  await page.getByLabel('First day').pressSequentially('032820982099')
  await page.getByLabel('Start time', { exact: true }).fill('19:30')
  await page.getByLabel('End time', { exact: true }).fill('21:00')
}

async function publish(page: Page) {
  await button(page, 'Publish').click()
  await page.getByText('Your event has been published.').waitFor()
}

browserTest('an event is posted, edited, answered and added to a calendar', async ({ open, openAs }) => {
  const group = await createGroup('Soup Circle')
  const guest = await signUp('Ada Lund')
  const userId = (await sendQuery(guest, CurrentUserSimple, {})).currentUser!._id
  await sendQuery(guest, AddUserToGroup, { groupId: group._id, userId })

  const host = await openAs(RUTH, `/g/${group._id}`)
  await button(host, 'Create').first().click()
  await host.getByRole('menuitem', { name: 'Create Event Listing' }).click()
  await host.getByLabel('Description').fill('Ask Ann <ann@example.org>')
  await fillIn(host, 'Soup at dusk', 'Kathmandu', 'Kathmandu, Nepal')
  await button(host, 'Cancel').click()
  await host.getByText('You have unsaved changes.').waitFor()
  await button(host, 'Keep writing').click()
  await publish(host)

  const card = await host.getByRole('link', { name: 'View Event' }).getAttribute('href')
  await host.goto(`${baseUrl}${card}`)
  await button(host, 'Menu').click()
  await host.getByRole('menuitem', { name: 'Edit', exact: true }).click()
  await host.getByLabel('End time', { exact: true }).fill('21:30')
  await publish(host)
  await button(host, 'Close').last().click()
  await host.getByRole('dialog').first().waitFor({ state: 'detached' })

  const phone = await open(card!, PHONE)
  await button(phone, 'RSVP').click()
  await phone.getByText('Going', { exact: true }).click()
  await phone.getByText('Already have an account?').getByRole('link').click()
  await phone.getByLabel('Email').fill(guest.email)
  await phone.getByLabel('Password').fill(guest.password)
  await button(phone, 'Log in').click()
  await phone.waitForURL(`${baseUrl}${card}`)
  await button(phone, 'Going').waitFor()
  await phone.goto(`${baseUrl}/events`)
  await phone.getByText('7:30 PM - 9:30 PM NPT').waitFor()
  await button(phone, 'Details').click()
  await phone.getByText('Ask Ann <ann@example.org>').waitFor()
  await button(phone, 'Add to calendar').click()
  const download = phone.waitForEvent('download')
  await phone.getByText('Other calendars (file)').click()
  expect(await readFile(await (await download).path(), 'utf8')).toContain('DTSTART:20990328T134500Z')

  await phone.goto(`${baseUrl}/events?filter=past_events`)
  await phone.getByText('No events match your filter criteria').waitFor()
})

browserTest('an event group with a session is created, and its participants are counted for everybody', async ({ open, openAs }) => {
  const group = await createGroup('Boat Circle')
  const host = await openAs(RUTH, `/g/${group._id}`)
  await button(host, 'Create').first().click()
  await host.getByRole('menuitem', { name: 'Create Event Group' }).click()
  await fillIn(host, 'Boat fair', 'Mill Lane 1', 'Use “Mill Lane 1”')
  for (const day of ['March 30', 'March 28']) await host.getByRole('button', { name: `${day}, 2099` }).click()
  expect(await host.getByLabel('Last day').inputValue()).toBe('2099-03-30')
  await button(host, 'Next').click()
  await button(host, 'New Session').click()
  await host.getByLabel('Session Name').fill('Oars for beginners')
  await button(host, 'Save').click()
  await button(host, 'Next').click()
  await button(host, 'Next').click()
  await button(host, 'Preview').dblclick()
  await publish(host)
  await host.getByRole('link', { name: 'View Event' }).click()
  await host.getByRole('heading', { name: 'Oars for beginners' }).waitFor()

  const guest = await open('/join')
  await logIn(guest, await signUp('Ben Carter'))
  await guest.goto(host.url().split('?')[0])
  await guest.getByRole('heading', { name: 'Oars for beginners' }).waitFor()
  await button(guest, 'RSVP').click()
  await guest.getByRole('menuitem', { name: 'Going', exact: true }).click()
  await host.getByText('2 Attendees').first().waitFor()
})

browserTest('a composer with remaining text closes when the page of the new event opens, and keeps its draft', async ({ openAs }) => {
  const host = await openAs(RUTH, '/s/reading-room/the-kite-workshop/things-that-fly')
  await host.locator('.postbox').first().click()
  await host.locator('.composer .ProseMirror').fill('Who has a spare lantern?')
  await host.locator('.composer').getByRole('button', { name: 'Event', exact: true }).click()
  await fillIn(host, 'Lantern walk', 'Kathmandu', 'Kathmandu, Nepal')
  await publish(host)
  await host.getByRole('link', { name: 'View Event' }).click()
  await host.locator('.composer').waitFor({ state: 'detached' })
  await host.goBack()
  await host.locator('.composer').getByText('Who has a spare lantern?').waitFor()
})

browserTest('an unsaved sponsor is restored after a reload, until the user discards it', async ({ openAs }) => {
  const eventOverviewDetails = {
    title: 'Boat fair',
    eventLocationSettings: { type: EventLocationType.Virtual, link: 'https://meet.example' },
    sponsorSettings: { tiers: [{ name: 'Gold', order: 1 }] },
  }
  const { createGroup } = await sendQuery(RUTH, CreateGroup, { input: { name: 'Boat fair', subtype: 'event', eventOverviewDetails } })
  const host = await openAs(RUTH, `/g/${createGroup!._id}`)
  await button(host, 'Edit Sessions').click()
  await button(host, 'New Sponsor').click()
  const name = host.getByLabel('Sponsor Name')
  await name.fill('Mill & Sons')
  await host.waitForFunction(() => JSON.stringify(sessionStorage).includes('Mill & Sons'))
  await host.reload()
  await expect.poll(() => name.inputValue()).toBe('Mill & Sons')
  await button(host, 'Save').last().click()
  await host.getByText('Please select or create a tier').waitFor()
  await button(host, 'Cancel').last().click()
  await button(host, 'Discard').click()
  await name.waitFor({ state: 'detached' })
})
