import type { TypedDocumentNode } from '@apollo/client'
import { print } from 'graphql'
import type { Browser, BrowserContext, Locator, Page, Request } from 'playwright-core'
import { CreateCard } from 'qv-core/graphql/card/generated/mutations'
import type { ContentCardInput, GroupSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { AddUserToGroup, CreateGroup } from 'qv-core/graphql/user/generated/mutations'
import { CurrentUserSimple } from 'qv-core/graphql/user/generated/queries'
import { expect, inject, test, vi } from 'vitest'
import { startBrowser } from '../scripts/browser.mjs'
import { SAMPLE_PASSWORD } from '../scripts/system.mjs'

export const baseUrl = inject('systemAddress')

export const DESKTOP = { width: 1440, height: 900 }
export const TABLET = { width: 820, height: 1180 }
export const PHONE = { width: 390, height: 844 }

export interface Person {
  name: string
  email: string
  password: string
}

/** A user from the sample data, such as "Noor Haddad", who administers the group River Commons. */
export const samplePerson = (name: string): Person => ({
  name,
  email: `${name.split(' ')[0]!.toLowerCase()}@greenvalley.example`,
  password: SAMPLE_PASSWORD,
})

/** A super admin, who can create groups. */
export const RUTH = samplePerson('Ruth Okafor')

async function post(path: string, body: object, token = '', headers: Record<string, string> = {}) {
  const response = await fetch(`${baseUrl}/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }), ...headers },
    body: JSON.stringify(body),
  })
  return response.json()
}

let accountCount = 0

/** Creates an account. */
export async function signUp(name: string): Promise<Person> {
  accountCount += 1
  const [firstName, lastName = ''] = name.split(' ')
  const username = `${firstName}-${process.pid}-${accountCount}`.toLowerCase()
  const person = { name, email: `${username}@example.org`, password: 'Kingfisher-9' }
  const { errors } = await post('graphql', {
    query: 'mutation ($input: NewUserInput!) { createUser(input: $input) { _id } }',
    variables: { input: { username, email: person.email, password: person.password, profile: { firstName, lastName } } },
  })
  if (errors) throw new Error(errors[0].message)
  return person
}

const tokenOf = async ({ email, password }: Person): Promise<string> => (await post('api/login', { email, password })).token

/** Runs a query or mutation without a page, to prepare a test. */
export async function sendQuery<Data, Variables>(
  person: Person,
  document: TypedDocumentNode<Data, Variables>,
  variables: Variables,
  headers?: Record<string, string>,
): Promise<Data> {
  const { data, errors } = await post('graphql', { query: print(document), variables }, await tokenOf(person), headers)
  if (errors) throw new Error(errors[0].message)
  return data
}

const accountOf = async (person: Person) => (await sendQuery(person, CurrentUserSimple, {})).currentUser!

export const idOf = async (person: Person) => (await accountOf(person))._id

/** Publishes a post in the author's feed that everybody can read. */
export async function publishPost(author: Person, input: ContentCardInput) {
  const parentUrl = (await accountOf(author)).personalUserfeed!.url
  return (await sendQuery(author, CreateCard, { input: { type: 'text', parentUrl, ...input } })).attachedCard!
}

/** Creates a group as Ruth. By default, it is public. */
export async function createGroup(name: string, settings: GroupSettingsInput = { protectionLevel: 'public' }) {
  const { createGroup } = await sendQuery(RUTH, CreateGroup, { input: { name, settings } })
  return createGroup!
}

/** Adds the person to a group: Ruth invites them, and they accept. */
export async function joinGroup(groupId: string, person: Person, admin = false) {
  const userId = await idOf(person)
  await sendQuery(RUTH, AddUserToGroup, { groupId, userId, admin })
  await sendQuery(person, AddUserToGroup, { groupId, userId })
}

export const button = (container: Page | Locator, name: string) => container.getByRole('button', { name, exact: true })
export const press = (container: Page | Locator, name: string) => button(container, name).click()

/** Logs a user in on an open page and reloads it. */
export async function logIn(page: Page, person: Person) {
  const token = await tokenOf(person)
  await page.evaluate((value) => localStorage.setItem('jwt', value), token)
  await page.reload()
}

/** Simulates that the user switches to another window and returns a minute later. */
export const leaveWindowForMinute = (page: Page) =>
  page.evaluate(() => {
    dispatchEvent(new Event('blur'))
    const { now } = Date
    const later = now() + 60_000
    Date.now = () => later
    dispatchEvent(new Event('focus'))
    Date.now = now
  })

/** The server executes the operation, but its response is lost, and so is that of the automatic retry. */
export async function dropResponses(page: Page, operation: string) {
  let dropped = 0
  await page.route('**/graphql', async (route) => {
    if (dropped === 2 || !route.request().postData()?.includes(`"${operation}"`)) return route.fallback()
    const response = await route.fetch()
    // The first response may only ask for the full query text.
    if ((await response.text()).includes('PERSISTED_QUERY_NOT_FOUND')) return route.fulfill({ response })
    dropped += 1
    return route.abort()
  })
}

/**
 * Waits until the page receives the result of a query or mutation whose request contains `text`. The first response may only ask for the
 * full query text, so nothing has been saved yet.
 */
export const waitForResult = (page: Page, text: string) =>
  page.waitForResponse(
    async (response) =>
      // A response to a page that has been left can't be read.
      response.request().postData()?.includes(text) === true && 'data' in (await response.json().catch(() => ({}))),
  )

/**
 * Delays all requests to these URLs whose body contains `operation`, until the returned function is called. That function lets the requests
 * continue, or makes them fail as if the connection had been lost.
 */
export async function holdRequests(page: Page, url: string, operation = '') {
  let release = (_outcome?: 'continue' | 'fail') => {}
  const released = new Promise<string | undefined>((resolve) => {
    release = resolve
  })
  await page.route(url, async (route) => {
    const request = route.request()
    if (!`${request.url()} ${request.postData()}`.includes(operation)) return route.fallback()
    const outcome = await released
    // The page may have cancelled the request in the meantime.
    await (outcome === 'fail' ? route.abort() : route.fallback()).catch(() => undefined)
  })
  return release
}

/** Types while the page's clock is stopped. On a busy machine, a debounced search could otherwise start between two keys. */
export async function typeFast(field: Locator, text: string) {
  const { clock } = field.page()
  await clock.install()
  await clock.pauseAt(Date.now() + 1000)
  await field.pressSequentially(text)
  await clock.resume()
}

/** Only visible messages, because a background request of the page may fail at the same time with the same message. */
export const errorMessage = (container: Page | Locator) =>
  container.getByText("That didn't work. Please try again.").filter({ visible: true }).first()

/** Records all GraphQL responses that a page receives from now on. Requests that were aborted by leaving a page are ignored. */
export function recordResponses(page: Page) {
  const bodies: Promise<string | undefined>[] = []
  const read = async (request: Request) => (await request.response())?.text()
  page.on('requestfinished', (request) => request.url().includes('/graphql') && bodies.push(read(request).catch(() => undefined)))
  return async () => (await Promise.all(bodies)).join()
}

/** A PNG of one pixel. */
export const PICTURE = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/** Chooses a picture whose upload doesn't finish until the returned function is called. */
export async function uploadSlowly(page: Page, button: Locator) {
  const release = await holdRequests(page, '**/upload?**')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button.click()])
  const picture = { name: 'river.png', mimeType: 'image/png', buffer: PICTURE }
  await Promise.all([page.waitForRequest('**/upload?**'), chooser.setFiles(picture)])
  return release
}

/** The newest email or SMS to a recipient. */
export async function latestMessageTo(recipient: string) {
  const outbox = await (await fetch(`${baseUrl}/outbox`)).text()
  const [, message = ''] = outbox.split(`<span>to ${recipient}</span>`)
  return message.split('</article>')[0]!.replaceAll('&#38;', '&').replaceAll('&amp;', '&')
}

/** Waits for an email or SMS that matches the pattern, and returns the link or code in it. */
export const waitForMessage = (recipient: string, pattern: RegExp) =>
  vi.waitFor(async () => {
    const match = pattern.exec(await latestMessageTo(recipient))
    if (!match) throw new Error(`No message to ${recipient} matches ${pattern}.`)
    return match[1] ?? match[0]
  }, 5000)

/** The keys that an American types for the value of a field. */
function keysFor(type: string | null, value: string) {
  if (type === 'date') return value.replace(/(.+)-(..)-(..)/, '$2$3$1')
  if (type !== 'time') return value
  return new Date(`2000-01-01T${value}`).toLocaleTimeString('en', { hour: '2-digit', minute: '2-digit' }).replace(/\W/g, '')
}

/**
 * Makes `fill` click the field and press one key after another, as people do. A form must also work with what its fields contain meanwhile,
 * such as the year 2. Long texts are still filled in at once, as if they were pasted.
 */
function typeLikePeople(page: Page) {
  const locators: Locator = Object.getPrototypeOf(page.locator('*'))
  locators.fill = async function (value) {
    await this.click({ position: { x: 20, y: 12 } })
    // The locator may not find the field while it is empty, because some are named after their text.
    const field = (await this.elementHandle())!
    if (value.length > 100) return field.fill(value)
    await field.fill('')
    await this.page().keyboard.type(keysFor(await field.getAttribute('type'), value))
  }
}

interface Size {
  width: number
  height: number
}

interface Fixtures {
  /** Command-line flags of the browser. */
  flags: string[]
  browser: Browser
  /** Opens a page in a separate browser context. Uncaught errors there fail the test. */
  open(path?: string, size?: Size): Promise<Page>
  /** Like `open`, for a user who is logged in. */
  openAs(person: Person | undefined, path?: string, size?: Size): Promise<Page>
}

export type Open = Fixtures['open']
export type OpenAs = Fixtures['openAs']

export const browserTest = test.extend<Fixtures>({
  flags: [[], { scope: 'file' }],
  browser: [
    async ({ flags }, use) => {
      const browser = await startBrowser(flags)
      await use(browser)
      await browser.close()
    },
    { scope: 'file' },
  ],
  async openAs({ browser }, use) {
    const contexts: BrowserContext[] = []
    const errors: string[] = []
    await use(async (person, path = '/', viewport = DESKTOP) => {
      const localStorage = person ? [{ name: 'jwt', value: await tokenOf(person) }] : []
      const storageState = { cookies: [], origins: [{ origin: baseUrl, localStorage }] }
      const context = await browser.newContext({ viewport, hasTouch: viewport.width < 992, storageState })
      context.setDefaultTimeout(60_000)
      contexts.push(context)
      context.on('weberror', (error) => errors.push(error.error().message))
      const page = await context.newPage()
      typeLikePeople(page)
      await page.goto(baseUrl + path)
      return page
    })
    await Promise.all(contexts.map((context) => context.close()))
    expect(errors).toEqual([])
  },
  open: ({ openAs }, use) => use((path, size) => openAs(undefined, path, size)),
})
