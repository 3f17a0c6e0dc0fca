import type { Page } from 'playwright-core'
import { CreateCard } from 'qv-core/graphql/card/generated/mutations'

import { AddUserToGroup, UpdateGroup } from 'qv-core/graphql/user/generated/mutations'
import { GetChildrenAccounts, GroupDashboard } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  button,
  createGroup,
  holdRequests,
  idOf,
  joinGroup,
  logIn,
  PHONE,
  RUTH,
  recordResponses,
  samplePerson,
  sendQuery,
  signUp,
  waitForResult,
} from './browserTest'

/** The confirming button is the last one. */
const confirm = (page: Page) => page.getByRole('alert').getByRole('button').last().click()

async function choose(page: Page, menu: string, entry: string) {
  await button(page, menu).click()
  await page.getByRole('menuitem', { name: entry, exact: true }).click()
}

browserTest.for([
  { level: 'public' as const, buttonLocation: 'in the menu', buttonName: 'Join', publicText: 'For everybody' },
  { level: 'private' as const, buttonLocation: 'in the header', buttonName: 'Request Invite', publicText: 'For everybody' },
  {
    level: 'secret' as const,
    buttonLocation: 'in the header',
    buttonName: 'Request Invite',
    publicText: 'Nothing for you to read here yet',
  },
])(
  'a $level group shows visitors, members and admins what they may see',
  async ({ level, buttonLocation, buttonName, publicText }, { open, openAs }) => {
    const { _id: groupId } = await createGroup('Night Swimmers', { protectionLevel: level })
    const { groupById } = await sendQuery(RUTH, GroupDashboard, { _id: groupId })
    const post = (title: string, source: { url?: string | null } | null | undefined) =>
      sendQuery(RUTH, CreateCard, { input: { type: 'text', title, parentUrl: source?.url } })
    await post('Only for us', groupById?.membersDashboardSource)
    await post('For everybody', groupById?.publicDashboardSource)
    const member = await signUp('Ada Lund')
    await joinGroup(groupId, member)

    const visitor = await open('/join')
    const readResponses = recordResponses(visitor)
    await visitor.goto(`${baseUrl}/g/${groupId}`)
    await visitor.getByText(publicText).first().waitFor()
    await visitor.locator('.group-login-links').getByRole('link', { name: 'Log in' }).waitFor()
    if (level !== 'public') expect(await readResponses()).not.toContain('Only for us')

    const strangersPage = await openAs(await signUp('Ben Carter'), `/g/${groupId}`)
    await strangersPage.getByText(publicText).first().waitFor()
    if (buttonLocation === 'in the menu') await button(strangersPage, 'Group menu').click()
    await strangersPage.getByRole(buttonLocation === 'in the menu' ? 'menuitem' : 'button', { name: buttonName, exact: true }).waitFor()
    if (level !== 'public') {
      await strangersPage.goto(`${baseUrl}/g/${groupId}/members`)
      await strangersPage.getByText('Only members can see who belongs to this group.').waitFor()
    }

    const membersPage = await openAs(member, `/g/${groupId}`)
    await membersPage.getByText('Only for us').first().waitFor()
    // Pinned posts aren't repeated in the feed.
    await membersPage.getByText('For everybody').first().waitFor()
    expect(await membersPage.getByText('Only for us').count()).toBe(1)
    expect(await button(membersPage, 'Create').count()).toBe(0)

    const adminsPage = await openAs(RUTH, `/g/${groupId}`)
    await button(adminsPage, 'Create').waitFor()
    await button(adminsPage, 'Members dashboard').click()
    await button(adminsPage, 'Public dashboard').waitFor()
    await adminsPage.getByText('For everybody').first().waitFor()
  },
)

browserTest('a user requests membership, is approved, becomes an admin and leaves, all visible to both sides', async ({ openAs }) => {
  const { _id: groupId } = await createGroup('Bell Ringers', { protectionLevel: 'private' })
  const ada = await signUp('Ada Lund')
  const adasPage = await openAs(ada, `/g/${groupId}`)
  const adminsPage = await openAs(RUTH, `/g/${groupId}/members`)
  const panel = adminsPage.getByRole('dialog', { name: 'Group Members' })
  const tab = (name: string) => panel.getByRole('switch', { name, exact: true })
  await tab('0 Join requests').waitFor()

  await adasPage.getByText('This group is private.').waitFor()
  await button(adasPage, 'Request Invite').click()
  await button(adasPage, 'Invite Pending').waitFor()
  await tab('1 Request to join').click()
  await panel.getByRole('button', { name: 'Add Ada Lund' }).click()
  await confirm(adminsPage)
  await tab('1 Member').click()

  await adasPage.getByText('Nobody has written here yet. Be the first!').waitFor()
  await button(adasPage, '2 Members').waitFor()
  await panel.getByRole('listitem').filter({ hasText: 'Ada Lund' }).getByRole('button', { name: 'Menu' }).click()
  await adminsPage.getByRole('menuitem', { name: 'Make group admin' }).click()
  await confirm(adminsPage)
  await tab('2 Admins').waitFor()
  await button(adasPage, 'Create').waitFor()

  await choose(adasPage, 'Group menu', 'Leave group')
  await confirm(adasPage)
  await adasPage.getByText('This group is private.').waitFor()
  await tab('1 Admin').waitFor()

  await button(adasPage, 'Request Invite').click()
  await button(adasPage, 'Invite Pending').waitFor()
  await sendQuery(RUTH, AddUserToGroup, { groupId, userId: await idOf(ada), remove: true })
  await adasPage.getByText('Your request to join Bell Ringers is no longer pending.').waitFor()
  await button(adasPage, 'Request Invite').waitFor()
})

browserTest('when a group becomes private, an admin can introduce earlier members to the children or remove them', async ({ openAs }) => {
  const lena = samplePerson('Lena Fischer')
  const { _id: groupId } = await createGroup('Kite Fair')
  const [hero] = (await sendQuery(lena, GetChildrenAccounts, {})).getChildrenAccounts!.results!
  for (const userId of [await idOf(lena), hero!._id]) await sendQuery(lena, AddUserToGroup, { groupId, userId })
  const passerBy = await signUp('Sly Passer')
  await sendQuery(passerBy, AddUserToGroup, { groupId, userId: await idOf(passerBy) })
  await sendQuery(RUTH, UpdateGroup, { input: { _id: groupId, settings: { protectionLevel: 'private' } } })

  const panel = (await openAs(RUTH, `/g/${groupId}/members`)).getByRole('dialog', { name: 'Group Members' })
  const tab = (name: string) => panel.getByRole('switch', { name, exact: true })
  await tab('0 Join requests').waitFor()
  await tab('2 Without invitation').click()
  const row = (name: string) => panel.getByRole('listitem').filter({ hasText: name })
  await row('Lena Fischer').getByRole('button', { name: 'Introduce' }).click()
  await panel.page().getByText('Introduce Lena Fischer to the children in this group?').waitFor()
  await confirm(panel.page())
  await tab('1 Without invitation').waitFor()
  await row('Sly Passer').getByRole('button', { name: 'Menu' }).click()
  await panel.page().getByRole('menuitem', { name: 'Remove from group' }).click()
  await confirm(panel.page())
  await panel.getByText('Everyone has been introduced').waitFor()
  await tab('2 Members').waitFor()
})

browserTest('a user accepts an invitation from the notification', async ({ openAs }) => {
  const { _id: groupId } = await createGroup('Sea Choir', { protectionLevel: 'secret' })
  const viggo = await signUp('Viggo Strand')
  const viggosPage = await openAs(viggo, '/home')
  await button(viggosPage, 'Notifications').waitFor()
  const adminsPage = await openAs(RUTH, `/g/${groupId}/members`)
  await adminsPage.getByPlaceholder('Search, or type email addresses').fill('Viggo Strand')
  await adminsPage.getByRole('button', { name: 'Add Viggo Strand' }).click()
  await confirm(adminsPage)
  await adminsPage.getByText('Viggo Strand has been invited.').waitFor()
  await adminsPage.getByRole('switch', { name: '1 Invite sent' }).waitFor()

  await viggosPage.getByRole('button', { name: 'Notifications (1)' }).click()
  await viggosPage.getByRole('link', { name: /Sea Choir/ }).click()
  await button(viggosPage, 'Accept Invite').click()
  await button(viggosPage, '2 Members').waitFor()
  await adminsPage.getByRole('switch', { name: '1 Member', exact: true }).waitFor()
})

browserTest('people are invited by single email addresses and from a file, and an unusable file is rejected', async ({ openAs }) => {
  const { _id: groupId } = await createGroup('Kite Club', { protectionLevel: 'private' })
  const page = await openAs(RUTH, `/g/${groupId}/members`)
  const search = page.getByPlaceholder('Search, or type email addresses')
  const upload = async (name: string, content: string) => {
    await search.fill(`${name}@example.org`)
    const chooser = page.waitForEvent('filechooser')
    await button(page, 'Bulk Upload?').click()
    await (await chooser).setFiles({ name, mimeType: 'text/csv', buffer: Buffer.from(content) })
  }

  const club = Array.from({ length: 300 }, (_, index) => `rower-${index}@riverside.example.com`)
  await search.fill(club.join(', '))
  await page.getByRole('button', { name: /^Invite rower-0@.* rower-299@riverside.example.com$/ }).click()
  await page.getByText('Invite 300 people by email?').waitFor()
  await page.getByRole('button', { name: 'Cancel' }).last().click()
  await search.press('Escape')
  await page.getByText("You haven't invited these people yet.").waitFor()
  await button(page, 'Keep writing').press('Enter')
  await search.fill('Please ask cleo@example.org and dan@example.org')
  await button(page, 'Invite cleo@example.org, dan@example.org').click()
  await confirm(page)
  await page.getByText('Email invites sent successfully!').waitFor()
  await page.getByRole('switch', { name: '2 Email invites sent' }).click()
  await button(page, 'Cancel the invitation').first().click()
  await confirm(page)
  await page.getByRole('switch', { name: '1 Email invite sent' }).waitFor()

  await upload('people.csv', 'name;email\n"Finn; the younger";finn@example.org\nGita;gita@example.org\nHugo\n')
  const report = page.locator('.invitation-report')
  await report.getByText('2 people have been invited.').waitFor()
  await report.getByText('Hugo').waitFor()
  await report.getByRole('button', { name: 'Ok' }).click()
  await page.getByRole('switch', { name: '3 Email invites sent' }).waitFor()
  await upload('broken.csv', 'name,email\n"Finn,nobody\n')
  await page.getByText('None of these is an email address.').waitFor()
  await page.getByRole('switch', { name: '3 Email invites sent' }).waitFor()
})

async function share(page: Page, text: string) {
  await button(page, 'Share Something').first().click()
  await page.locator('.new-post-editor [contenteditable=true]').fill(text)
  await button(page, 'Post').last().click()
  await page.locator('.content-card-container').getByText(text).first().waitFor()
}

browserTest('channels can be created, sorted and posted in', async ({ openAs }) => {
  const { _id: groupId } = await createGroup('Model Boats')
  const page = await openAs(RUTH, `/g/${groupId}`)
  const create = async (title: string) => {
    await choose(page, 'Create', 'Create Channel')
    await page.getByRole('textbox', { name: 'Title' }).fill(title)
    await button(page, 'Create the channel').click()
    await page.getByRole('heading', { name: title }).first().waitFor()
    await page.goto(`${baseUrl}/g/${groupId}`)
  }
  await create('Hulls')
  await button(page, '1 Channel').waitFor()
  await create('Sails')
  await button(page, '2 Channels').click()
  const links = page.getByRole('dialog', { name: 'Channels' }).getByRole('link')
  await expect.poll(() => links.first().innerText()).toContain('Hulls')
  await page.getByRole('button', { name: /Move Sails/ }).press('ArrowUp')
  await expect.poll(() => links.first().innerText()).toContain('Sails')
  await page.reload()
  await button(page, '2 Channels').click()
  await expect.poll(() => links.first().innerText()).toContain('Sails')
  await links.first().click()
  await page.getByRole('heading', { name: 'Sails' }).first().waitFor()
  await share(page, 'Who has a spare jib?')

  await page.goto(`${baseUrl}/g/${groupId}`)
  await page.getByText('Who has a spare jib?').waitFor()
  await share(page, 'Regatta on Sunday')
})

browserTest('posts that were read in a group no longer count as new, however many there are', async ({ openAs }) => {
  const { _id: groupId } = await createGroup('Long Letters')
  const ada = await signUp('Ada Lund')
  await joinGroup(groupId, ada)
  const { groupById } = await sendQuery(RUTH, GroupDashboard, { _id: groupId })
  const channel = await sendQuery(RUTH, CreateCard, {
    input: { type: 'chapter', title: 'Letters', parentUrl: groupById?.channelsBook?.url },
  })
  const letters = Array.from({ length: 28 }, (_, index) => `Letter ${index + 1}`)
  for (const title of letters) await sendQuery(RUTH, CreateCard, { input: { type: 'text', title, parentUrl: channel.attachedCard?.url } })
  const page = await openAs(ada, `/g/${groupId}`)
  // The user has scrolled back to the top before the server marks the posts as read.
  const release = await holdRequests(page, '**/graphql', 'MarkCardsReadForLoggedInUser')
  await button(page, '28 new items').click()
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 2000)
      return page.getByText('Letter 1', { exact: true }).isVisible()
    })
    .toBe(true)
  await page.locator('.group-condensed-header.shown').waitFor()
  await page.evaluate(() => scrollTo(0, 0))
  release()
  await page.getByRole('button', { name: /new item/ }).waitFor({ state: 'detached' })
})

browserTest('the "new items" button of a group disappears when clicked, even if all items already fit on the screen', async ({ open }) => {
  const { _id: groupId } = await createGroup('Short Letters')
  const ada = await signUp('Ada Lund')
  await joinGroup(groupId, ada)
  const { groupById } = await sendQuery(RUTH, GroupDashboard, { _id: groupId })
  await sendQuery(RUTH, CreateCard, { input: { type: 'text', title: 'Hello', parentUrl: groupById?.membersDashboardSource?.url } })
  const page = await open('/join')
  await logIn(page, ada)
  const isMarkedRead = waitForResult(page, 'MarkCardsReadForLoggedInUser')
  await page.goto(`${baseUrl}/g/${groupId}`)
  await isMarkedRead
  await button(page, '1 new item').click()
  await button(page, '1 new item').waitFor({ state: 'detached' })
})

browserTest('a very long name fits into the list of members, and clicking anywhere in its row opens the profile', async ({ openAs }) => {
  const word = 'Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft'
  const { _id: groupId } = await createGroup('Steam Boats', { protectionLevel: 'private' })
  await joinGroup(groupId, await signUp(word))
  const page = await openAs(RUTH, `/g/${groupId}/members`, PHONE)
  const row = page.getByRole('listitem').filter({ hasText: word })
  await row.waitFor()
  expect(await row.locator('.row-text').evaluate((text) => text.scrollWidth - text.clientWidth)).toBe(0)
  const { x, y } = (await row.locator('.avatar').boundingBox())!
  await page.mouse.click(x + 20, y + 20)
  await page.getByRole('dialog', { name: word }).waitFor()
})
