import type { Page } from 'playwright-core'
import {
  AddMessage,
  AddUserToMessageThread,
  CreateMessageThread,
  UpdateMessage,
  UpdateMessageThread,
} from 'qv-core/graphql/message/generated/mutations'
import { GroupDashboard } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  createGroup,
  DESKTOP,
  errorMessage,
  holdRequests,
  idOf,
  joinGroup,
  logIn,
  type OpenAs,
  type Person,
  PHONE,
  PICTURE,
  press,
  publishPost,
  sendQuery,
  signUp,
} from './browserTest'

async function openMessages(openAs: OpenAs, person: Person, path = '/messages', size = DESKTOP) {
  const page = await openAs(person, path, size)
  await page.getByRole('heading', { name: 'Messages', exact: true }).waitFor({ state: 'attached' })
  return page
}

/** Creates a conversation, started by the first of the people. */
async function startConversation(people: Person[], displayName = '') {
  const participants = await Promise.all(people.map(idOf))
  const { createMessageThread } = await sendQuery(people[0], CreateMessageThread, { input: { participants, displayName } })
  return createMessageThread!._id
}
const sendMessage = (person: Person, threadId: string, text: string) => sendQuery(person, AddMessage, { input: { threadId, text } })

const field = (page: Page) => page.locator('.thread-input .ProseMirror')
const texts = async (page: Page) => (await page.locator('.message .rich-text').allInnerTexts()).map((text) => text.trim())
const rows = (page: Page) => page.locator('.inbox-row .row-text').allInnerTexts()
const expectOnAllPages = (pages: Page[], read: (page: Page) => Promise<unknown>, expected: unknown) =>
  Promise.all(pages.map((page) => expect.poll(() => read(page)).toEqual(expected)))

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

browserTest('a first message starts a conversation', async ({ openAs }) => {
  const [ada, ben, cleo] = [await signUp('Ada Lund'), await signUp('Odin Ferryman'), await signUp('Cleo Adams')]
  await sendMessage(cleo, await startConversation([cleo, ben]), 'Earlier')
  const adasPage = await openMessages(openAs, ada, '/messages/new')
  const bensPage = await openMessages(openAs, ben, '/messages', PHONE)
  await expect.poll(() => rows(bensPage)).toEqual(['Cleo Adams\nEarlier'])

  await adasPage.getByLabel('To:').fill('Odin Ferryman')
  await adasPage.getByRole('button', { name: 'Odin Ferryman' }).first().click()
  await adasPage.getByRole('button', { name: 'Start Chat' }).click()
  await adasPage.waitForURL(/\/messages\/[0-9a-f]{24}$/)
  await field(adasPage).pressSequentially('**Hello** __you__')
  await field(adasPage).press('Enter')

  await expect.poll(() => rows(bensPage)).toEqual(['Ada Lund\nHello you', 'Cleo Adams\nEarlier'])
  await bensPage.getByRole('link', { name: 'Messages (2)' }).waitFor()
  await bensPage.getByRole('link', { name: /^Ada Lund/ }).tap()
  await expectOnAllPages([adasPage, bensPage], texts, ['Hello you'])
  expect(await bensPage.locator('.message').locator('strong, u').allInnerTexts()).toEqual(['Hello', 'you'])
  await bensPage.getByRole('link', { name: 'Back to Inbox' }).tap()
  await bensPage.getByRole('link', { name: 'Messages (1)' }).waitFor()
})

browserTest('both participants see when messages are edited, added and deleted', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const path = `/messages/${await startConversation([ada, ben])}`
  const [adasPage, bensPage] = [await openMessages(openAs, ada, path), await openMessages(openAs, ben, path)]

  await attach(adasPage, 'Upload Image', { name: 'boat.png', mimeType: 'image/png', buffer: PICTURE })
  await send(adasPage, 'The boat')
  await attach(adasPage, 'Upload Document', { name: 'Map.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await send(adasPage)
  await expectOnAllPages([adasPage, bensPage], async (page) => [await texts(page), await page.getByText('Map.pdf').count()], [
    ['The boat'],
    1,
  ])

  await field(adasPage).pressSequentially('Half a thought')
  await choose(adasPage, 'The boat', 'Edit')
  await expect.poll(() => field(adasPage).innerText()).toBe('The boat')
  await field(adasPage).press('Escape')
  await expect.poll(() => field(adasPage).innerText()).toBe('Half a thought')
  await choose(adasPage, 'The boat', 'Edit')
  await expect.poll(() => field(adasPage).innerText()).toBe('The boat')
  await field(adasPage).pressSequentially(', repaired')
  const release = await holdRequests(adasPage, '**/graphql', 'UpdateMessage')
  await send(adasPage)
  // While the edit is being saved, the user already continues the new message.
  await expect.poll(() => field(adasPage).innerText()).toBe('Half a thought')
  await field(adasPage).pressSequentially(', completed')
  release()
  await expectOnAllPages([adasPage, bensPage], texts, ['The boat, repaired'])
  expect(await bensPage.locator('.message', { hasText: 'repaired' }).locator('.message-card img').count()).toBeGreaterThan(0)
  expect(await field(adasPage).innerText()).toBe('Half a thought, completed')

  await field(bensPage).pressSequentially('Thank you @Ad')
  await bensPage.locator('.richtext-mentions, [role=listbox], [role=menu]').getByText('Ada Lund').click()
  await send(bensPage)
  await adasPage.locator('.message a', { hasText: '@Ada Lund' }).waitFor()

  await choose(adasPage, 'repaired', 'Delete')
  await adasPage.locator('.confirmation').getByRole('button', { name: 'Delete' }).click()
  await expectOnAllPages([adasPage, bensPage], texts, ['Thank you @Ada Lund'])
})

browserTest('after an edit that was left unchanged, the next one starts with the text from another device', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const threadId = await startConversation([ada, ben])
  const { addMessage } = await sendMessage(ada, threadId, 'Bring bread')
  const page = await openMessages(openAs, ada, `/messages/${threadId}`)
  await choose(page, 'Bring bread', 'Edit')
  await field(page).press('Escape')
  await sendQuery(ada, UpdateMessage, { input: { messageId: addMessage!._id, text: 'Bring bread and milk' } })
  await choose(page, 'and milk', 'Edit')
  await expect.poll(() => field(page).innerText()).toBe('Bring bread and milk')
  await sendQuery(ada, UpdateMessage, { input: { messageId: addMessage!._id, text: 'Bring bread, milk and tea' } })
  await expect.poll(() => field(page).innerText()).toBe('Bring bread, milk and tea')
})

browserTest('a message is announced to screen readers even if it repeats the last one', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const thread = await startConversation([ada, ben])
  await sendMessage(ben, thread, 'Hello')
  const page = await openMessages(openAs, ada, `/messages/${thread}`)
  await expect.poll(() => texts(page)).toEqual(['Hello'])
  await sendMessage(ben, thread, 'Ok')
  const announcement = await page.getByText('Ben Carter: Ok').elementHandle()
  await sendMessage(ben, thread, 'Ok')
  await announcement!.waitForElementState('hidden')
  await page.getByText('Ben Carter: Ok').waitFor()
})

browserTest('a voice recording can be played', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const path = `/messages/${await startConversation([ada, ben])}`
  const [adasPage, bensPage] = [await openMessages(openAs, ada, path), await openMessages(openAs, ben, path)]
  const recording = Buffer.from('UklGRiwAAABXQVZFZm10IBAAAAABAAEAQB8AAEAfAAABAAgAZGF0YQgAAACAgICAgICAgA==', 'base64')
  await attach(adasPage, 'Upload Document', { name: 'tune.wav', mimeType: 'audio/wav', buffer: recording })
  await send(adasPage)
  const [player] = await Promise.all([bensPage.waitForEvent('popup'), bensPage.getByText('tune.wav').click()])
  await player.waitForFunction(() => document.querySelector('video')?.duration)
})

browserTest('a conversation of three people can be renamed, muted and left', async ({ openAs }) => {
  const people = [await signUp('Ada Lund'), await signUp('Ben Carter'), await signUp('Cleo Adams')]
  const path = `/messages/${await startConversation(people, 'Boat crew')}`
  const [adasPage, bensPage, cleosPage] = await Promise.all(people.map((person) => openMessages(openAs, person, path)))
  const title = (page: Page) => page.locator('.thread-title-text').innerText()

  await adasPage.getByRole('button', { name: /Boat crew/ }).click()
  await adasPage.getByPlaceholder('Enter New Group Name...').fill('Sunday crew')
  await adasPage.getByRole('button', { name: 'Save' }).click()
  await expectOnAllPages([adasPage, bensPage, cleosPage], title, 'Sunday crew\n3 people')

  await sendQuery(people[0], UpdateMessageThread, {
    input: { threadId: path.split('/').at(-1)!, participants: await Promise.all([people[0], people[1]].map(idOf)) },
  })
  await cleosPage.getByRole('main').getByText('You are not part of this conversation.').waitFor()
  await expect.poll(() => rows(cleosPage)).toEqual([])
  await sendQuery(people[0], UpdateMessageThread, {
    input: { threadId: path.split('/').at(-1)!, participants: await Promise.all(people.map(idOf)) },
  })
  await expect.poll(() => title(cleosPage)).toBe('Sunday crew\n3 people')

  const act = async (page: Page, action: string) => {
    await page.locator('.thread-header').getByRole('button', { name: 'Menu' }).click()
    await page.getByRole('menuitem', { name: action }).click()
  }
  await act(bensPage, 'Mute')
  await bensPage.locator('.inbox-row.snoozed').waitFor()
  await act(bensPage, 'Add to Quick Links')
  await act(bensPage, 'Remove from Quick Links')
  await act(cleosPage, 'Leave conversation')
  await cleosPage.locator('.confirmation').getByRole('button', { name: 'Leave' }).click()
  await cleosPage.waitForURL(`${baseUrl}/messages`)
  await expect.poll(() => rows(cleosPage)).toEqual([])
  await expect.poll(() => title(adasPage)).toBe('Ben Carter')
})

browserTest('sharing a card in a conversation keeps the unsent text', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const threadId = await startConversation([ada, ben])
  const card = await publishPost(ada, { title: 'A new boat', engagementTypes: ['share'] })
  const adasPage = await openMessages(openAs, ada, `/messages/${threadId}`)
  const bensPage = await openMessages(openAs, ben, `/messages/${threadId}`)
  await field(adasPage).pressSequentially('Look')
  adasPage.on('dialog', (dialog) => dialog.accept())
  await adasPage.reload()
  await adasPage.getByRole('link', { name: 'Home', exact: true }).click()
  // Open the card without reloading the page.
  await adasPage.evaluate((url) => {
    history.pushState({}, '', url)
    dispatchEvent(new PopStateEvent('popstate', { state: {} }))
  }, `/c/${card.url}`)
  await adasPage.getByRole('button', { name: 'Share' }).first().click()
  await adasPage.getByRole('menuitem', { name: 'Share in messages' }).click()
  await adasPage.getByRole('dialog').getByRole('link', { name: 'Ben Carter' }).click()
  await expect.poll(() => field(adasPage).innerText()).toBe('Look')
  await send(adasPage)
  await bensPage.locator('.message', { hasText: 'Look' }).getByRole('link', { name: 'View Card' }).click()
  await bensPage.waitForURL(`${baseUrl}/c/${card.url}`)
})

browserTest('no message is lost when the connection breaks', async ({ open }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const threadId = await startConversation([ada, ben])
  await sendMessage(ben, threadId, 'Are you there?')
  const adasPage = await open('/join')
  let isCut = false
  const disconnects: (() => void)[] = []
  await adasPage.routeWebSocket(/graphql/, (socket) => {
    if (isCut) return socket.close()
    socket.connectToServer()
    disconnects.push(() => socket.close())
  })
  await logIn(adasPage, ada)
  await adasPage.goto(`${baseUrl}/messages/${threadId}`)
  await expect.poll(() => texts(adasPage)).toEqual(['Are you there?'])

  isCut = true
  await adasPage.route('**/graphql', (route) => route.abort())
  for (const disconnect of disconnects) disconnect()
  await send(adasPage, 'Yes')
  await errorMessage(adasPage).waitFor()
  await expect.poll(() => field(adasPage).innerText()).toBe('Yes')
  await sendMessage(ben, threadId, 'Hello?')

  isCut = false
  await adasPage.unroute('**/graphql')
  await expect.poll(() => texts(adasPage)).toEqual(['Are you there?', 'Hello?'])
  await send(adasPage)
  await sendMessage(ben, threadId, 'There you are')
  await expect.poll(() => texts(adasPage)).toEqual(['Are you there?', 'Hello?', 'Yes', 'There you are'])

  const release = await holdRequests(adasPage, '**/graphql')
  await send(adasPage, 'Good night')
  await adasPage.getByRole('link', { name: 'Home', exact: true }).click()
  await adasPage.waitForURL('**/home**')
  release('fail')
  await adasPage.getByText('Your message to Ben Carter was not sent.').waitFor()
  await adasPage.unroute('**/graphql')
  await adasPage.goBack()
  await expect.poll(() => field(adasPage).innerText()).toBe('Good night')
  expect(await rows(adasPage)).toEqual(['Ben Carter\nNot sent'])
})

browserTest('the inbox shows the latest message of each conversation, also after a lost connection', async ({ open }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  await sendMessage(ben, await startConversation([ben, ada]), 'Are you there?')
  const adasPage = await open('/join', PHONE)
  const disconnects: (() => void)[] = []
  await adasPage.routeWebSocket(/graphql/, (socket) => {
    socket.connectToServer()
    disconnects.push(() => socket.close())
  })
  await logIn(adasPage, ada)
  await adasPage.goto(`${baseUrl}/messages`)
  await adasPage.getByRole('link', { name: 'Messages (1)' }).waitFor()

  // Hold back the navigation's unread count, so that it arrives after the list.
  const release = await holdRequests(adasPage, '**/graphql', '"messageLimit":0')
  const cleo = await signUp('Cleo Adams')
  await sendMessage(cleo, await startConversation([cleo, ada]), 'It is raining')
  for (const disconnect of disconnects) disconnect()
  const latest = ['Cleo Adams\nIt is raining', 'Ben Carter\nAre you there?']
  await expect.poll(() => rows(adasPage)).toEqual(latest)
  release()
  await adasPage.getByRole('link', { name: 'Messages (2)' }).waitFor()
  expect(await rows(adasPage)).toEqual(latest)
})

browserTest('a picture is attached to its message, even if the user left the conversation during the upload', async ({ openAs }) => {
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Carter')]
  const adasPage = await openMessages(openAs, ada, `/messages/${await startConversation([ada, ben])}`, PHONE)
  await field(adasPage).pressSequentially('See you at nine')
  const release = await holdRequests(adasPage, '**/upload?*')
  const attached = attach(adasPage, 'Upload Image', { name: 'boat.png', mimeType: 'image/png', buffer: PICTURE })
  await adasPage.locator('.message-attachment-preview.loading').waitFor()
  await adasPage.getByRole('link', { name: 'Back to Inbox' }).tap()
  await adasPage.getByRole('link', { name: /^Ben Carter/ }).tap()
  await adasPage.locator('.message-attachment-preview.loading').waitFor()
  release()
  await attached
  expect(await field(adasPage).innerText()).toBe('See you at nine')
})

browserTest('a visitor can join a conversation through its link if it is open to everyone', async ({ open, openAs }) => {
  const people = [await signUp('Ada Lund'), await signUp('Ben Carter'), await signUp('Cleo Adams')]
  const threadId = await startConversation(people, 'Boat crew')
  const adasPage = await openMessages(openAs, people[0], `/messages/${threadId}`)
  const visitor = await open(`/messages/join/${threadId}`)
  await visitor.getByRole('button', { name: 'Join Chat' }).click()
  await visitor.getByText('Name is required').waitFor()
  await visitor.getByLabel('NAME').fill('Dora')
  await visitor.getByRole('button', { name: 'Join Chat' }).click()
  await visitor.waitForURL(`${baseUrl}/messages/${threadId}`)
  await send(visitor, 'May I come along?')
  await expect.poll(() => texts(adasPage)).toEqual(['May I come along?'])

  const closed = await startConversation(people.slice(0, 2))
  const stranger = await open(`/messages/join/${closed}`)
  await stranger.getByText('This message thread is not joinable').waitFor()
  expect(await stranger.getByRole('button', { name: 'Join Chat' }).count()).toBe(0)
  await visitor.goto(`${baseUrl}/messages/${closed}`)
  await visitor.getByRole('main').getByText('You are not part of this conversation.').waitFor()
})

browserTest('a newcomer appears in the open form of a conversation, and what was changed there stays', async ({ openAs }) => {
  const people = [await signUp('Ada Lund'), await signUp('Ben Carter'), await signUp('Cleo Adams')]
  const threadId = await startConversation(people, 'Boat crew')
  const page = await openMessages(openAs, people[0], `/messages/${threadId}`)
  await page.getByRole('button', { name: 'Boat crew' }).click()
  const recipient = (name: string) => page.locator('.recipient', { hasText: name })
  await recipient('Cleo Adams').click()
  await sendQuery(await signUp('Dora Evans'), AddUserToMessageThread, { messageThreadId: threadId })
  await recipient('Dora Evans').waitFor()
  expect(await recipient('Cleo Adams').count()).toBe(0)
})

browserTest('a member of a secret group can return to its chat after leaving it', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const { _id } = await createGroup('Owls', { protectionLevel: 'secret', groupChatroom: true })
  await joinGroup(_id, ada)
  const threadId = (await sendQuery(ada, GroupDashboard, { _id })).groupById!.chatroom!._id
  await sendQuery(ada, UpdateMessageThread, { input: { threadId, participants: [] } })
  const page = await openAs(ada, `/messages/${threadId}`)
  await press(page, 'Join Group and Chat')
  await send(page, 'I am back')
  await expect.poll(() => texts(page)).toEqual(['I am back'])
})
