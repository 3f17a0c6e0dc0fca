import type { TypedDocumentNode } from '@apollo/client'
import { print } from 'graphql'
import type { Browser, BrowserContext, Locator, Page, Request } from 'playwright-core'
import { CreateCard } from 'qv-core/graphql/card/generated/mutations'
import type { ContentCardInput } from 'qv-core/graphql/generated/schemaTypes'
import { CurrentUserSimple } from 'qv-core/graphql/user/generated/queries'
import { expect, inject, test, vi } from 'vitest'
import { startBrowser } from '../scripts/browser.mjs'

export const baseUrl = inject('systemAddress')

export const DESKTOP = { width: 1440, height: 900 }
export const PHONE = { width: 390, height: 844 }

export interface Person {
  name: string
  email: string
  password: string
}

async function post(path: string, body: object, token = '') {
  const response = await fetch(`${baseUrl}/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
    body: JSON.stringify(body),
  })
  return response.json()
}

let people = 0

/** A new account. */
export async function signUp(name: string): Promise<Person> {
  people += 1
  const [firstName, lastName = ''] = name.split(' ')
  const username = `${firstName}-${process.pid}-${people}`.toLowerCase()
  const person = { name, email: `${username}@example.org`, password: 'Kingfisher-9' }
  const { errors } = await post('graphql', {
    query: 'mutation ($input: NewUserInput!) { createUser(input: $input) { _id } }',
    variables: { input: { username, email: person.email, password: person.password, profile: { firstName, lastName } } },
  })
  if (errors) throw new Error(errors[0].message)
  return person
}

const tokenOf = async ({ email, password }: Person): Promise<string> => (await post('api/login', { email, password })).token

/** Does something without a page, for what a journey begins with. */
export async function sendQuery<Data, Variables>(
  person: Person,
  document: TypedDocumentNode<Data, Variables>,
  variables: Variables,
): Promise<Data> {
  const { data, errors } = await post('graphql', { query: print(document), variables }, await tokenOf(person))
  if (errors) throw new Error(errors[0].message)
  return data
}

/** Posts something that everybody may read, into the author's own feed. */
export async function publishPost(author: Person, input: ContentCardInput) {
  const { currentUser } = await sendQuery(author, CurrentUserSimple, {})
  const parentUrl = currentUser!.personalUserfeed!.url
  return (await sendQuery(author, CreateCard, { input: { type: 'text', parentUrl, ...input } })).attachedCard!
}

/** Logs somebody in who has the page open, and loads it again. */
export async function logIn(page: Page, person: Person) {
  const token = await tokenOf(person)
  await page.evaluate((value) => localStorage.setItem('jwt', value), token)
  await page.reload()
}

/** Looks away from the page for a minute. */
export const blurPage = (page: Page) =>
  page.evaluate(() => {
    dispatchEvent(new Event('blur'))
    const { now } = Date
    const later = now() + 60_000
    Date.now = () => later
    dispatchEvent(new Event('focus'))
    Date.now = now
  })

/** The server does something, but the page never hears of it, also when it asks once more. */
export async function dropResponses(page: Page, operation: string) {
  let lost = 0
  await page.route('**/graphql', async (route) => {
    if (lost === 2 || !route.request().postData()?.includes(`"${operation}"`)) return route.fallback()
    const answer = await route.fetch()
    // The first one may only ask for the whole document.
    if ((await answer.text()).includes('PERSISTED_QUERY_NOT_FOUND')) return route.fulfill({ response: answer })
    lost += 1
    return route.abort()
  })
}

/** What a page asks for by itself can fail at the same moment, and says so in the same words. */
export const errorMessage = (place: Page | Locator) =>
  place.getByText("That didn't work. Please try again.").filter({ visible: true }).first()

/** Writes down what the server tells a page from now on. What a page still waited for when it was left never comes, and isn't asked for. */
export function recordResponses(page: Page) {
  const answers: Promise<string | undefined>[] = []
  const read = async (request: Request) => (await request.response())?.text()
  page.on('requestfinished', (request) => request.url().includes('/graphql') && answers.push(read(request).catch(() => undefined)))
  return async () => (await Promise.all(answers)).join()
}

/** One pixel. */
export const PICTURE = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/** Chooses a picture that is on its way until the returned function is called. */
export async function uploadSlowly(page: Page, button: Locator) {
  let release = () => {}
  const released = new Promise<void>((resolve) => {
    release = resolve
  })
  // An upload that was called off can't go on.
  await page.route('**/upload?**', (route) => released.then(() => route.continue()).catch(() => undefined))
  // A press while the form still slides can miss its button.
  const press = () => Promise.all([page.waitForEvent('filechooser', { timeout: 10_000 }), button.click()])
  const [chooser] = await press().catch(press)
  const picture = { name: 'river.png', mimeType: 'image/png', buffer: PICTURE }
  await Promise.all([page.waitForRequest('**/upload?**'), chooser.setFiles(picture)])
  return release
}

/** The newest mail or SMS to somebody. */
export async function latestMessageTo(recipient: string) {
  const outbox = await (await fetch(`${baseUrl}/outbox`)).text()
  const [, letter = ''] = outbox.split(`<span>to ${recipient}</span>`)
  return letter.split('</article>')[0]!.replaceAll('&#38;', '&').replaceAll('&amp;', '&')
}

/** What a mail or SMS brings, a link or a code, as soon as it is there. */
export const waitForMessage = (recipient: string, pattern: RegExp) =>
  vi.waitFor(async () => {
    const found = pattern.exec(await latestMessageTo(recipient))
    if (!found) throw new Error(`No letter to ${recipient} has ${pattern}.`)
    return found[1] ?? found[0]
  }, 5000)

interface Fixtures {
  browser: Browser
  /** Opens a page in a browser of its own; an error that nobody caught there fails the journey. */
  open(path?: string, size?: { width: number; height: number }): Promise<Page>
}

export const browserTest = test.extend<Fixtures>({
  browser: [
    // biome-ignore lint/correctness/noEmptyPattern: vitest reads the wanted fixtures from the pattern
    async ({}, use) => {
      const browser = await startBrowser()
      await use(browser)
      await browser.close()
    },
    { scope: 'file' },
  ],
  async open({ browser }, use) {
    const contexts: BrowserContext[] = []
    const errors: string[] = []
    await use(async (path = '/', viewport = DESKTOP) => {
      const context = await browser.newContext({ viewport, hasTouch: viewport.width < 992 })
      context.setDefaultTimeout(60_000)
      contexts.push(context)
      context.on('weberror', (error) => errors.push(error.error().message))
      const page = await context.newPage()
      await page.goto(baseUrl + path)
      return page
    })
    await Promise.all(contexts.map((context) => context.close()))
    expect(errors).toEqual([])
  },
})
