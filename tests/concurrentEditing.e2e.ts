import { readFile } from 'node:fs/promises'
import { setTimeout } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { AttachedBook, CreateCard, UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import type { NewGroupInput, TimeAndPlaceSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { AddUserToGroup, CreateGroup } from 'qv-core/graphql/user/generated/mutations'
import { CurrentUserSimple, GetEventGroup } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  button,
  createGroup,
  leaveWindowForMinute,
  logIn,
  type OpenAs,
  type Person,
  publishPost,
  RUTH,
  sendQuery,
  signUp,
} from './browserTest'

const LOGO = await readFile('assets/images/defaults/thumbs/Default-Q.jpg')

/** Opens the same page for two users. The second one has a slow connection. */
async function openForTwo(openAs: OpenAs, path: string, people: readonly [Person, Person]) {
  const pages = [await openAs(people[0], path), await openAs(people[1], path)] as const
  await pages[1].route('**/graphql', async (route) => {
    await setTimeout(300)
    await route.fallback()
  })
  return pages
}

/** Opens the event's form, in which all sections are below each other, and adds one entry of each kind. */
async function addToEvent(page: Page, name: string) {
  await button(page, 'Edit Sessions').click()
  await button(page, 'New Session').click()
  await page.getByLabel('Session Name').fill(name)
  await button(page, 'Save').click()
  await button(page, 'New Ticket').click()
  await page.getByLabel('Ticket Name').fill(name)
  await page.getByLabel(/^Price/).fill('5')
  await button(page, 'Add').click()
  await button(page, 'New Sponsor').click()
  await page.getByLabel('Sponsor Name').fill(name)
  const chooser = page.waitForEvent('filechooser')
  await button(page, 'Upload New Image').click()
  await (await chooser).setFiles({ name: 'logo.jpg', mimeType: 'image/jpeg', buffer: LOGO })
  await page.locator('.sponsor-logo-upload img[src*="/files/"]').first().waitFor()
  await button(page, 'Select Tier...').click()
  await button(page, 'Gold').click()
  await button(page, 'Save').click()
  // The form can only be published from its last section, but may still be scrolling to another one.
  const preview = page.locator('.event-form > section').last()
  await expect
    .poll(async () => {
      await preview.evaluate((section) => section.scrollIntoView())
      return button(page, 'Publish').isVisible()
    })
    .toBe(true)
}

browserTest('two organisers edit an event at the same time, and everything they add is kept', async ({ openAs }) => {
  const input: NewGroupInput = {
    name: 'Boat fair',
    subtype: 'event',
    settings: { protectionLevel: 'public' },
    eventOverviewDetails: {
      title: 'Boat fair',
      eventLocationSettings: { type: 'virtual', link: 'https://meet.example' },
      sponsorSettings: { tiers: [{ name: 'Gold', order: 1, sponsors: [] }] },
    },
  }
  const _id = (await sendQuery(RUTH, CreateGroup, { input })).createGroup!._id
  const noor = await signUp('Noor Haddad')
  const userId = (await sendQuery(noor, CurrentUserSimple, {})).currentUser!._id
  await sendQuery(RUTH, AddUserToGroup, { groupId: _id, userId, admin: true })
  await sendQuery(noor, AddUserToGroup, { groupId: _id, userId })
  const pages = await openForTwo(openAs, `/g/${_id}`, [RUTH, noor])
  await addToEvent(pages[0], 'Oars')
  await addToEvent(pages[1], 'Sails')
  await Promise.all(pages.map((page) => button(page, 'Publish').click()))
  await Promise.all(pages.map((page) => page.getByText('Your event has been published.').waitFor()))

  const { groupById: fair } = await sendQuery(RUTH, GetEventGroup, { _id })
  const added = [
    fair!.timeAndPlaceSettings!.map(({ title }) => title),
    fair!.products!.map(({ name }) => name),
    fair!.eventOverviewDetails!.sponsorSettings!.tiers![0]!.sponsors!.map(({ name }) => name),
  ]
  for (const names of added) expect(names.toSorted()).toEqual(['Oars', 'Sails'])
})

browserTest(
  'two edits of a text are merged, and the second user only has to choose if both changed the same paragraph',
  async ({ openAs }) => {
    const noor = await signUp('Noor Haddad')
    const { url } = await publishPost(noor, { body: 'The tide turns at noon.\n\nBring a rope.' })
    const [first, second] = await openForTwo(openAs, `/c/${url}`, [noor, RUTH])
    for (const page of [first, second]) {
      await page.locator('.content-card-container').getByRole('button', { name: 'Menu' }).click()
      await page.getByRole('menuitem', { name: 'Edit', exact: true }).click()
    }
    const text = (page: Page) => page.getByRole('dialog').locator('[contenteditable]')
    const save = (page: Page) => page.getByRole('dialog').getByRole('button', { name: 'Save', exact: true }).first().click()
    await text(second).fill('The tide turns at two.\n\nBring two ropes.')
    await second.reload()
    await text(first).fill('The tide turns at one.\n\nBring a rope.\n\nAnd oars.')
    await save(first)
    await first.getByRole('dialog').waitFor({ state: 'detached' })
    await text(second).getByText('Bring two ropes.').waitFor()
    await save(second)
    const question = second.getByRole('dialog', { name: 'Noor Haddad has changed this text in the meantime.' })
    await question.getByText('The tide turns at two.').waitFor()
    await question.getByRole('radio', { name: 'Saved in the meantime' }).check()
    await question.getByRole('button', { name: 'Save' }).click()
    await second.getByRole('dialog').first().waitFor({ state: 'detached' })
    for (const sentence of ['The tide turns at one.', 'Bring two ropes.', 'And oars.']) await second.getByText(sentence).waitFor()
  },
)

browserTest('returning to the window shows the changes of others on every page', async ({ open }) => {
  const group = await createGroup('Tide Club')
  const { _id: groupId, shelf } = group
  const book = (await sendQuery(RUTH, AttachedBook, { parentUrl: shelf!.url!, title: 'Walks', firstChapter: 'Coast' })).attachedBook!
  const channel = book.children![0]!.url!
  const walk = (title: string, day: string): TimeAndPlaceSettingsInput => ({ title, dates: [{ startDate: day, endDate: day }] })
  const post = { type: 'event', title: 'Low tide walk', parentUrl: channel, eventOverviewDetails: walk('Low tide walk', '2999-05-01') }
  const { _id, url } = (await sendQuery(RUTH, CreateCard, { input: post })).attachedCard!
  const ada = await signUp('Ada Lund')
  await sendQuery(ada, AddUserToGroup, { groupId, userId: (await sendQuery(ada, CurrentUserSimple, {})).currentUser!._id })

  const first = await open('/join')
  await logIn(first, ada)
  const paths = [`/c/${url}`, `/g/${groupId}`, `/s/${shelf!.url}/${book.url}/${channel}`, '/events', '/home/RECENT']
  const pages = await Promise.all(
    paths.map(async (path) => {
      const page = await first.context().newPage()
      await page.goto(baseUrl + path)
      await page.getByText('May 1st').first().waitFor()
      return page
    }),
  )
  await sendQuery(RUTH, UpdateCard, { cardID: _id, eventOverviewDetails: walk('Low tide walk', '2999-06-02') })
  for (const page of pages) {
    await leaveWindowForMinute(page)
    await page
      .getByText(/June? 2nd/)
      .first()
      .waitFor()
  }
})
