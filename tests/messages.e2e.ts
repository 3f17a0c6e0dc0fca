import type { Page, Request } from 'playwright-core'
import { AddMessage, CreateMessageThread, UpdateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import { CurrentUserSimple } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  DESKTOP,
  errorMessage,
  logIn,
  type Person,
  PHONE,
  PICTURE,
  publishPost,
  sendQuery,
  signUp,
} from './browserTest'

type Open = (path?: string, size?: typeof DESKTOP) => Promise<Page>

async function openAs(open: Open, person: Person, path = '/messages', size = DESKTOP) {
  const page = await open('/join', size)
  await logIn(page, person)
  await page.goto(baseUrl + path)
  await page.getByRole('heading', { name: 'Messages', exact: true }).waitFor({ state: 'attached' })
  return page
}

const idOf = async (person: Person) => (await sendQuery(person, CurrentUserSimple, {})).currentUser!._id

/** Creates a conversation, started by the first of the people. */
async function talk(people: Person[], displayName = '') {
  const participants = await Promise.all(people.map(idOf))
  const { createMessageThread } = await sendQuery(people[0], CreateMessageThread, { input: { participants, displayName } })
  return createMessageThread!._id
}
const say = (person: Person, threadId: string, text: string) => sendQuery(person, AddMessage, { input: { threadId, text } })

const field = (page: Page) => page.locator('.thread-input .ProseMirror')
const texts = async (page: Page) => (await page.locator('.message .rich-text').allInnerTexts()).map((text) => text.trim())
const rows = (page: Page) => page.locator('.inbox-row .row-text').allInnerTexts()
const bothSee = (pages: Page[], look: (page: Page) => Promise<unknown>, expected: unknown) =>
  Promise.all(pages.map((page) => expect.poll(() => look(page)).toEqual(expected)))

async function send(page: Page, text = '') {
  if (text) await field(page).pressSequentially(text)
  await page.getByRole('button', { name: /^(Send|Save)$/ }).click()
}

async function choose(page: Page, text: string, action: string) {
  const message = page.locator('.message', { hasText: text })
  await message.hover()
  await message.locator('.message-menu button').click()
  await page.getByRole('menuitem', { name: action }).click()
}

async function attach(page: Page, kind: string, file: { name: string; mimeType: string; buffer: Buffer }) {
  await page.getByRole('button', { name: 'Attach a file' }).click()
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: kind }).click()
  await (await choosing).setFiles(file)
  await page.getByRole('button', { name: 'Remove the file' }).waitFor()
}

browserTest('a first message starts a conversation', async ({ open }) => {
  const [ada, ben, cleo] = [await signUp('Ada Lund'), await signUp('Odin Ferryman'), await signUp('Cleo Adams')]
  await say(cleo, await talk([cleo, ben]), 'Earlier')
  const hers = await openAs(open, ada, '/messages/new')
  const his = await openAs(open, ben, '/messages', PHONE)
  await expect.poll(() => rows(his)).toEqual(['Cleo Adams\nEarlier'])

  await hers.getByLabel('To:').fill('Odin Ferryman')
  await hers.getByRole('button', { name: 'Odin Ferryman' }).first().click()
  await hers.getByRole('button', { name: 'Start Chat' }).click()
  await hers.waitForURL(/\/messages\/[0-9a-f]{24}$/)
  await send(hers, 'Hello **you**')

  await expect.poll(() => rows(his)).toEqual(['Ada Lund\nHello you', 'Cleo Adams\nEarlier'])
  await his.getByRole('link', { name: 'Messages (2)' }).waitFor()
  await his.getByRole('link', { name: /^Ada Lund/ }).tap()
  await bothSee([hers, his], texts, ['Hello you'])
  expect(await his.locator('.message strong').innerText()).toBe('you')
  await his.getByRole('link', { name: 'Back to Inbox' }).tap()
  await his.getByRole('link', { name: 'Messages (1)' }).waitFor()
})

browserTest('both participants see when messages are edited, added and deleted', async ({ open }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const path = `/messages/${await talk([ada, ben])}`
  const [hers, his] = [await openAs(open, ada, path), await openAs(open, ben, path)]

  await attach(hers, 'Upload Image', { name: 'boat.png', mimeType: 'image/png', buffer: PICTURE })
  await send(hers, 'The boat')
  await attach(hers, 'Upload Document', { name: 'Map.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await send(hers)
  await bothSee([hers, his], async (page) => [await texts(page), await page.getByText('Map.pdf').count()], [['The boat'], 1])

  await field(hers).pressSequentially('Half a thought')
  await choose(hers, 'The boat', 'Edit')
  await expect.poll(() => field(hers).innerText()).toBe('The boat')
  await field(hers).press('Escape')
  await expect.poll(() => field(hers).innerText()).toBe('Half a thought')
  await choose(hers, 'The boat', 'Edit')
  await expect.poll(() => field(hers).innerText()).toBe('The boat')
  await field(hers).pressSequentially(', repaired')
  await send(hers)
  await bothSee([hers, his], texts, ['The boat, repaired'])
  expect(await his.locator('.message', { hasText: 'repaired' }).locator('.message-card img').count()).toBeGreaterThan(0)
  await expect.poll(() => field(hers).innerText()).toBe('Half a thought')

  await field(his).pressSequentially('Thank you @Ad')
  await his.locator('.richtext-mentions, [role=listbox], [role=menu]').getByText('Ada Lund').click()
  await send(his)
  await hers.locator('.message a', { hasText: '@Ada Lund' }).waitFor()

  await choose(hers, 'repaired', 'Delete')
  await hers.locator('.confirmation').getByRole('button', { name: 'Delete' }).click()
  await bothSee([hers, his], texts, ['Thank you @Ada Lund'])
})

browserTest('a conversation of three people can be renamed, muted and left', async ({ open }) => {
  const people = [await signUp('Ada Lund'), await signUp('Ben Carter'), await signUp('Cleo Adams')]
  const path = `/messages/${await talk(people, 'Boat crew')}`
  const [hers, his, third] = await Promise.all(people.map((person) => openAs(open, person, path)))
  const title = (page: Page) => page.locator('.thread-title-text').innerText()

  await hers.getByRole('button', { name: /Boat crew/ }).click()
  await hers.getByPlaceholder('Enter New Group Name...').fill('Sunday crew')
  await hers.getByRole('button', { name: 'Save' }).click()
  await bothSee([hers, his, third], title, 'Sunday crew\n3 people')

  await sendQuery(people[0], UpdateMessageThread, {
    input: { threadId: path.split('/').at(-1)!, participants: await Promise.all([people[0], people[1]].map(idOf)) },
  })
  await third.getByRole('main').getByText('You are not part of this conversation.').waitFor()
  await expect.poll(() => rows(third)).toEqual([])
  await sendQuery(people[0], UpdateMessageThread, {
    input: { threadId: path.split('/').at(-1)!, participants: await Promise.all(people.map(idOf)) },
  })
  await expect.poll(() => title(third)).toBe('Sunday crew\n3 people')

  const act = async (page: Page, action: string) => {
    await page.locator('.thread-header').getByRole('button', { name: 'Menu' }).click()
    await page.getByRole('menuitem', { name: action }).click()
  }
  await act(his, 'Mute')
  await his.locator('.inbox-row.snoozed').waitFor()
  await act(third, 'Leave conversation')
  await third.locator('.confirmation').getByRole('button', { name: 'Leave' }).click()
  await third.waitForURL(`${baseUrl}/messages`)
  expect(await rows(third)).toEqual([])
  await expect.poll(() => title(hers)).toBe('Ben Carter')
})

browserTest('sharing a card in a conversation keeps the unsent text', async ({ open }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const threadId = await talk([ada, ben])
  const card = await publishPost(ada, { title: 'A new boat', engagementTypes: ['share'] })
  const hers = await openAs(open, ada, `/messages/${threadId}`)
  const his = await openAs(open, ben, `/messages/${threadId}`)
  await field(hers).pressSequentially('Look')
  hers.on('dialog', (dialog) => dialog.accept())
  await hers.reload()
  await hers.getByRole('link', { name: 'Home', exact: true }).click()
  await hers.evaluate((url) => {
    history.pushState({}, '', url)
    dispatchEvent(new PopStateEvent('popstate', { state: {} }))
  }, `/c/${card.url}`)
  await hers.getByRole('button', { name: 'Share' }).first().click()
  await hers.getByRole('menuitem', { name: 'Share in messages' }).click()
  await hers.getByRole('dialog').getByRole('link', { name: 'Ben Carter' }).click()
  await expect.poll(() => field(hers).innerText()).toBe('Look')
  await send(hers)
  await his.locator('.message', { hasText: 'Look' }).getByRole('link', { name: 'View Card' }).click()
  await his.waitForURL(`${baseUrl}/c/${card.url}`)
})

browserTest('no message is lost when the connection breaks', async ({ open }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const threadId = await talk([ada, ben])
  await say(ben, threadId, 'Are you there?')
  const hers = await open('/join')
  let isCut = false
  const cuts: (() => void)[] = []
  await hers.routeWebSocket(/graphql/, (socket) => {
    if (isCut) return socket.close()
    socket.connectToServer()
    cuts.push(() => socket.close())
  })
  await logIn(hers, ada)
  await hers.goto(`${baseUrl}/messages/${threadId}`)
  await expect.poll(() => texts(hers)).toEqual(['Are you there?'])

  isCut = true
  await hers.route('**/graphql', (route) => route.abort())
  for (const cut of cuts) cut()
  await send(hers, 'Yes')
  await errorMessage(hers).waitFor()
  await expect.poll(() => field(hers).innerText()).toBe('Yes')
  await say(ben, threadId, 'Hello?')

  isCut = false
  await hers.unroute('**/graphql')
  await expect.poll(() => texts(hers)).toEqual(['Are you there?', 'Hello?'])
  await send(hers)
  await say(ben, threadId, 'There you are')
  await expect.poll(() => texts(hers)).toEqual(['Are you there?', 'Hello?', 'Yes', 'There you are'])

  let hasLeft = () => {}
  const left = new Promise<void>((resolve) => {
    hasLeft = resolve
  })
  await hers.route('**/graphql', (route) => left.then(() => route.abort()))
  await send(hers, 'Good night')
  await hers.getByRole('link', { name: 'Home', exact: true }).click()
  await hers.waitForURL('**/home**')
  hasLeft()
  await hers.getByText('Your message to Ben Carter was not sent.').waitFor()
  await hers.unroute('**/graphql')
  await hers.goBack()
  await expect.poll(() => field(hers).innerText()).toBe('Good night')
  expect(await rows(hers)).toEqual(['Ben Carter\nNot sent'])
})

browserTest('the list shows the latest message of each conversation, also after a lost connection', async ({ open }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  await say(ben, await talk([ben, ada]), 'Are you there?')
  const hers = await open('/join', PHONE)
  const cuts: (() => void)[] = []
  await hers.routeWebSocket(/graphql/, (socket) => {
    socket.connectToServer()
    cuts.push(() => socket.close())
  })
  await logIn(hers, ada)
  await hers.goto(`${baseUrl}/messages`)
  await hers.getByRole('link', { name: 'Messages (1)' }).waitFor()

  // The navigation refetches its unread count, and that result arrives last.
  const isCount = (request: Request) => request.postData()?.includes('"messageLimit":0') ?? false
  await hers.route('**/graphql', async (route) => {
    if (isCount(route.request())) await hers.waitForTimeout(1000)
    await route.continue()
  })
  const counted = hers.waitForEvent('requestfinished', isCount)
  for (const cut of cuts) cut()
  await counted
  await hers.waitForTimeout(500)
  expect(await rows(hers)).toEqual(['Ben Carter\nAre you there?'])
})

browserTest('a picture is attached to its message, even if the user left the conversation during the upload', async ({ open }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const hers = await openAs(open, ada, `/messages/${await talk([ada, ben])}`, PHONE)
  await field(hers).pressSequentially('See you at nine')
  let arrive = () => {}
  const arrived = new Promise<void>((resolve) => {
    arrive = resolve
  })
  await hers.route('**/upload?*', (route) => arrived.then(() => route.continue()))
  const attached = attach(hers, 'Upload Image', { name: 'boat.png', mimeType: 'image/png', buffer: PICTURE })
  await hers.locator('.message-attachment-preview.loading').waitFor()
  await hers.getByRole('link', { name: 'Back to Inbox' }).tap()
  await hers.getByRole('link', { name: /^Ben Carter/ }).tap()
  await hers.locator('.message-attachment-preview.loading').waitFor()
  arrive()
  await attached
  expect(await field(hers).innerText()).toBe('See you at nine')
})

browserTest('a visitor can join a conversation through its link if it is open to everyone', async ({ open }) => {
  const people = [await signUp('Ada Lund'), await signUp('Ben Carter'), await signUp('Cleo Adams')]
  const threadId = await talk(people, 'Boat crew')
  const hers = await openAs(open, people[0], `/messages/${threadId}`)
  const visitor = await open(`/messages/join/${threadId}`)
  await visitor.getByRole('button', { name: 'Join Chat' }).click()
  await visitor.getByText('Name is required').waitFor()
  await visitor.getByLabel('NAME').fill('Dora')
  await visitor.getByRole('button', { name: 'Join Chat' }).click()
  await visitor.waitForURL(`${baseUrl}/messages/${threadId}`)
  await send(visitor, 'May I come along?')
  await expect.poll(() => texts(hers)).toEqual(['May I come along?'])

  const closed = await talk(people.slice(0, 2))
  const stranger = await open(`/messages/join/${closed}`)
  await stranger.getByText('This message thread is not joinable').waitFor()
  expect(await stranger.getByRole('button', { name: 'Join Chat' }).count()).toBe(0)
  await visitor.goto(`${baseUrl}/messages/${closed}`)
  await visitor.getByRole('main').getByText('You are not part of this conversation.').waitFor()
})
