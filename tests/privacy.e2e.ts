import type { Page } from 'playwright-core'
import { AttachedCard, AttachedChapter, MoveCard, UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { ChildrenFromCard, GetReadersOfCard } from 'qv-core/graphql/card/generated/queries'
import { UpdateGroup } from 'qv-core/graphql/user/generated/mutations'
import { CurrentUserSimple, GroupDashboard } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  button,
  createGroup,
  joinGroup,
  logIn,
  type Person,
  PHONE,
  press,
  RUTH,
  recordResponses,
  sendQuery,
  signUp,
} from './browserTest'

// Tests that what people are told before they post, such as who will see it, remains true whatever others do later.

/** Creates a private group. Returns its id, the URL of the book that contains its channels, and the path of that book's page. */
async function createPrivateGroup(name: string) {
  const group = await createGroup(name, { protectionLevel: 'private' })
  const { groupById } = await sendQuery(RUTH, GroupDashboard, { _id: group._id })
  const { url: book } = groupById!.channelsBook!
  return { groupId: group._id, book: book!, path: `/s/${groupById!.shelf!.url}/${book}` }
}

/** If `displaySocialHeaders` is null, authors decide whether their name is shown. */
async function openChannel(parentUrl: string, title: string, displaySocialHeaders: boolean | null = true) {
  const { attachedChapter } = await sendQuery(RUTH, AttachedChapter, { parentUrl, title })
  await sendQuery(RUTH, UpdateCard, { cardID: attachedChapter!._id, displaySocialHeaders })
  return attachedChapter!.url!
}

const post = (page: Page, text: string) => page.locator('.content-card-container', { hasText: text })

async function choose(page: Page, card: ReturnType<typeof post>, entry: string) {
  await card.getByRole('button', { name: 'Menu' }).first().click()
  await page.getByRole('menuitem', { name: entry, exact: true }).click()
  return page.getByRole('dialog')
}

browserTest('an anonymous post stays anonymous when others move it, until its author reveals their name', async ({ openAs }) => {
  const { groupId, book, path } = await createPrivateGroup('Harbour Watch')
  const [anonymousChannel, townHall] = [await openChannel(book, 'Whispers', false), await openChannel(book, 'Town hall')]
  const [alma, jonas] = [await signUp('Alma Moreau'), await signUp('Jonas Lind')]
  for (const person of [alma, jonas]) await joinGroup(groupId, person)
  const text = 'The treasurer is never there'

  const author = await openAs(alma, `${path}/${anonymousChannel}`)
  await author.locator('.postbox').first().click()
  const composer = author.locator('.new-post-author')
  await composer.getByText('Anonymous').waitFor()
  await composer.getByText('Members in Harbour Watch').waitFor()
  await author.locator('.new-post-editor [contenteditable=true]').fill(text)
  await author.getByRole('button', { name: 'Post', exact: true }).last().click()
  await post(author, text).waitFor()

  const { childrenFromCard } = await sendQuery(RUTH, ChildrenFromCard, { url: anonymousChannel, limit: 1 })
  await sendQuery(RUTH, MoveCard, { cardUrl: childrenFromCard![0]!.url!, newParentUrl: townHall })

  const readersPage = await openAs(jonas, `${path}/${townHall}`, PHONE)
  await post(readersPage, text).waitFor()
  expect(await post(readersPage, text).innerText()).not.toContain('Alma')

  await author.goto(`${baseUrl}${path}/${townHall}`)
  const editor = await choose(author, post(author, text), 'Edit')
  await editor.getByRole('button', { name: 'Settings' }).click()
  await editor.getByRole('switch', { name: 'Hide who wrote this' }).click()
  await editor.getByRole('button', { name: 'Save', exact: true }).first().click()
  await editor.waitFor({ state: 'detached' })
  await readersPage.reload()
  await post(readersPage, text).getByText('Alma Moreau').waitFor()
})

browserTest('an event and a job hide the author who chose to post anonymously, also after a reload', async ({ openAs }) => {
  const { groupId, book, path } = await createPrivateGroup('Quay Watch')
  const wishes = await openChannel(book, 'Wishes', null)
  const [wilma, jonas] = [await signUp('Wilma Ray'), await signUp('Jonas Lind')]
  for (const person of [wilma, jonas]) await joinGroup(groupId, person)
  const page = await openAs(wilma, `${path}/${wishes}`)
  page.on('dialog', (dialog) => dialog.accept())
  const openForm = async (type: string) => {
    await page.locator('.postbox').first().click()
    await page.getByRole('switch', { name: 'Anonymous' }).click()
    await page.locator('.composer').getByRole('button', { name: type, exact: true }).click()
  }

  await openForm('Event')
  await page.locator('.event-form').getByLabel('Title').fill('A day without boats')
  await page.reload()
  await press(page, 'Location*')
  await page.getByPlaceholder('Enter your location').fill('Kathmandu')
  await press(page, 'Kathmandu, Nepal')
  await page.getByPlaceholder('Enter your location').waitFor({ state: 'detached' })
  await press(page, 'Next')
  // Wait until the form has scrolled to the dates.
  await button(page, 'Publish').waitFor()
  await page.getByLabel('First day').fill('2099-03-28')
  await press(page, 'Publish')
  await page.getByText('Your event has been published.').waitFor()
  await page.getByRole('dialog', { name: 'Success!' }).getByText('Close').click()

  await openForm('Job')
  await page.getByLabel('Title of Position').fill('A new treasurer')
  await page.getByLabel('Employer Name').fill('Quay Watch')
  await page.getByLabel('Employer Website').fill('www.example.org')
  await page.getByLabel('Job Location *').fill('The quay')
  await page.getByLabel('Provide a short description').fill('You are there.')
  await page.getByLabel('Job Location Requirement').selectOption('In-person')
  for (const _step of [1, 2]) await press(page, 'Next Step')
  await page.getByLabel('Base Salary').fill('None')
  await press(page, 'Next Step')
  await press(page, 'Create')
  await post(page, 'A new treasurer').waitFor()

  const { childrenFromCard } = await sendQuery(jonas, ChildrenFromCard, { url: wishes, limit: 5 })
  expect(childrenFromCard?.map(({ type }) => type)).toEqual(['mobilization', 'event'])
  expect(JSON.stringify(childrenFromCard)).not.toContain('Wilma')
})

browserTest("a user can create a group from the template of a private group without seeing its members' posts", async ({ openAs }) => {
  const template = await createPrivateGroup('Repair Café')
  const bench = await openChannel(template.book, 'Bench')
  const alma = await signUp('Alma Moreau')
  await joinGroup(template.groupId, alma)
  await sendQuery(alma, AttachedCard, { parentUrl: bench, type: 'text', body: 'Toaster clinic on Tuesday' })
  await sendQuery(RUTH, AttachedCard, {
    parentUrl: bench,
    type: 'text',
    title: 'What we mend',
    body: 'From lamps to kettles',
    isTemplate: true,
  })
  const dashboards = [{ name: 'Bench', url: bench, type: 'DASHBOARD' }]
  await sendQuery(RUTH, UpdateGroup, { input: { _id: template.groupId, isTemplate: true, settings: { dashboards } } })

  const greta = await signUp('Greta Holm')
  const own = await createPrivateGroup('Bird Walks')
  await joinGroup(own.groupId, greta, true)
  const page = await openAs(greta, `/g/${own.groupId}`, PHONE)
  await press(page, 'Create')
  await page.getByRole('button', { name: 'Create Subgroup' }).click()
  await page.getByRole('textbox', { name: 'Name' }).fill('Nest Boxes')
  await press(page, 'Use Repair Café')
  await page.getByPlaceholder('Repair Café Description (required)').fill('We build homes for tits.')
  await page.getByPlaceholder('Repair Café Code').fill(`n${process.pid}`)
  await press(page, 'Next')
  await press(page, 'Private')
  await press(page, 'Next')
  for (const step of ['Next', 'Finish']) await press(page, step)

  // The new group's page starts with its own channel, as in the template.
  await post(page, 'From lamps to kettles').getByText('Greta Holm').waitFor()
  expect(await page.getByText('Toaster clinic').count()).toBe(0)
  const audience = page.locator('.new-post-author small')
  await press(page, 'Add post to dashfeed')
  await audience.getByText('Members in Nest Boxes').waitFor()
  await page.getByText('Posting in Bench').waitFor()
  await page.keyboard.press('Escape')
  await press(page, 'Members dashboard')
  await press(page, 'Add post to dashfeed')
  await audience.getByText('Public', { exact: true }).waitFor()
})

browserTest('a collection that becomes secret is only for administrators, until its members are chosen', async ({ openAs }) => {
  const { book, path } = await createPrivateGroup('Night Watch')
  const page = await openAs(RUTH, path)
  await press(page.locator('.left-nav-wrapper'), 'Menu')
  await page.getByRole('menuitem', { name: 'Edit' }).click()
  const form = page.getByRole('dialog')
  await form.getByRole('tab', { name: 'Settings' }).click()
  await press(form, 'Secret')
  await button(form, 'Remove Admin').waitFor()
  await press(form, 'Private')
  await button(form, 'Remove Admin').waitFor({ state: 'detached' })
  await press(form, 'Secret')
  await press(form.getByRole('tabpanel'), 'Save')
  await form.waitFor({ state: 'detached' })
  const { cardByUrl } = await sendQuery(RUTH, GetReadersOfCard, { url: book })
  expect(cardByUrl?.currentViewPermissions).toMatchObject({ level: 'secret', roles: ['admin'] })
})

browserTest('a name that was typed but then removed during the sign-up is not shown to anybody', async ({ open }) => {
  const page = await open('/signup?mode=email')
  const heron: Person = { name: `Heron${process.pid}`, email: `heron-${process.pid}@example.org`, password: 'Kingfisher-9' }
  const fill = (label: string, text: string) => page.getByLabel(label, { exact: true }).fill(text)
  await fill('Email', heron.email)
  for (const label of ['Password', 'Repeat password']) await fill(label, heron.password)
  // The button is enabled once the email address has been checked.
  await press(page, 'Next')
  for (const [label, text] of [
    ['First name', 'Yasmin'],
    ['Last name', 'Halabi'],
    ['About you', 'Born in Aleppo'],
  ])
    await fill(label, text)
  await press(page, 'Next')
  await page.getByRole('button', { name: 'Skip' }).waitFor()
  for (const label of ['First name', 'Email']) {
    await page.goBack()
    await page.getByLabel(label, { exact: true }).waitFor()
  }
  await press(page, 'Select Location...')
  await page.getByLabel('Enter your location', { exact: true }).locator('visible=true').last().pressSequentially('Cairo')
  await page.getByText('Cairo, Egypt').click()
  await press(page, 'Sign up without my name')
  await fill('Username', heron.name)
  await press(page, 'Next')
  await press(page, 'Skip')
  await press(page, 'Next')
  for (const box of await page.getByRole('checkbox').all()) await box.click()
  await press(page, 'Sign up')
  await page.waitForURL(/newsfeed/)

  const { _id } = (await sendQuery(heron, CurrentUserSimple, {})).currentUser!
  const reader = await open('/join')
  const readResponses = recordResponses(reader)
  await logIn(reader, await signUp('Jonas Lind'))
  await reader.goto(`${baseUrl}/u/${_id}`)
  await reader.getByRole('heading', { name: heron.name }).first().waitFor()
  expect(await readResponses()).not.toMatch(/yasmin|halabi|aleppo/i)
})
