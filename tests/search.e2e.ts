import type { Page } from 'playwright-core'
import { AddComment } from 'qv-core/graphql/comment/generated/mutations'
import { CreateGroup } from 'qv-core/graphql/user/generated/mutations'
import { expect } from 'vitest'
import { browserTest, DESKTOP, type OpenAs, type Person, PHONE, publishPost, RUTH, sendQuery, signUp, typeFast } from './browserTest'

const post = (author: Person, title: string) => publishPost(author, { title })

const search = (page: Page) => page.getByRole('dialog', { name: 'Search' })
const field = (page: Page) => search(page).getByRole('textbox')
const tab = (page: Page, name: string) => search(page).getByRole('button', { name, exact: true })
const result = (page: Page, name: string) => search(page).getByRole('link', { name })

async function openSearch(openAs: OpenAs, size = DESKTOP) {
  const page = await openAs(await signUp('Ben Carter'), '/home', size)
  await page.getByRole('button', { name: 'Search', exact: true }).click()
  await field(page).waitFor()
  return page
}

/** Records the texts that the server is asked to search for. */
function watchSearches(page: Page) {
  const texts = new Set<string>()
  page.on('request', (request) => {
    const body = request.url().endsWith('/graphql') && request.postDataJSON()
    if (body?.operationName === 'RunSearchJob') texts.add(body.variables.input.text)
  })
  return texts
}

browserTest.for([{ size: DESKTOP }, { size: PHONE }])(
  'in a window of $size.width px, going back from a search result returns to the search',
  async ({ size }, { openAs }) => {
    const word = `wagtail${size.width}`
    const ada = await signUp(`Ada ${word}`)
    await sendQuery(RUTH, CreateGroup, { input: { name: `Friends of ${word}`, settings: { protectionLevel: 'public' } } })
    await post(ada, `Nest of a ${word}`)
    const { _id } = await post(ada, 'On the mill roof')
    await sendQuery(ada, AddComment, { streamId: _id, body: `A ${word}, I think` })

    const page = await openSearch(openAs, size)
    const searches = watchSearches(page)
    await typeFast(field(page), word)
    for (const name of [`Ada ${word}`, `Friends of ${word}`, `Nest of a ${word}`, `A ${word}, I think`])
      await result(page, name).first().waitFor()
    expect([...searches]).toEqual([word])

    await search(page).getByRole('button', { name: 'See All Comments' }).click()
    await expect.poll(() => search(page).getByRole('listitem').count()).toBe(1)
    await result(page, `A ${word}, I think`).click()
    await search(page).waitFor({ state: 'detached' })
    await page.getByText(`A ${word}, I think`).waitFor()
    await page.getByRole('button', { name: 'Close side drawer' }).click()

    await page.getByRole('button', { name: 'Back', exact: true }).click()
    await result(page, `A ${word}, I think`).waitFor()
    expect(await field(page).inputValue()).toBe(word)
    expect(await tab(page, 'Comments').getAttribute('aria-pressed')).toBe('true')

    await tab(page, 'Cancel').click()
    await search(page).waitFor({ state: 'detached' })
    await page.waitForURL('**/home')
  },
)

browserTest("a search within a group only finds the group's own content", async ({ openAs }) => {
  const word = 'heronry'
  await sendQuery(RUTH, CreateGroup, { input: { name: `The ${word}`, settings: { protectionLevel: 'public' } } })
  await post(RUTH, `Map of the ${word}`)
  const page = await openSearch(openAs)
  await field(page).fill(word)
  await result(page, `Map of the ${word}`).waitFor()
  await tab(page, 'Groups').click()
  await search(page).getByRole('button', { name: 'Search inside...' }).click()
  await search(page).getByText(`The ${word}`).first().waitFor()
  await expect.poll(() => result(page, `Map of the ${word}`).count()).toBe(0)
  await tab(page, 'Remove Group').click()
  await result(page, `Map of the ${word}`).waitFor()
})

browserTest('a post in the search results has a link to its channel', async ({ openAs }) => {
  const page = await openSearch(openAs)
  await field(page).fill('seven layers')
  await result(page, 'Seven layers in one hole').waitFor()
  await result(page, 'Field Notes').click()
  await page.getByRole('heading', { name: 'Reading a profile' }).waitFor()
})

browserTest('more results load while scrolling, and a failed search is reported', async ({ openAs }) => {
  const people = [await signUp('Ada Lund'), await signUp('Ben Moss')]
  for (let number = 1; number <= 23; number += 1) await post(people[number % 2]!, `Sandpiper ${number}`)
  const page = await openSearch(openAs)
  await field(page).fill('sandpiper')
  await tab(page, 'Content').click()
  await expect.poll(() => search(page).getByRole('listitem').count()).toBeGreaterThan(9)
  await expect
    .poll(async () => {
      await search(page).getByRole('listitem').last().scrollIntoViewIfNeeded()
      return search(page).getByRole('listitem').count()
    })
    .toBe(23)

  await page.route('**/graphql', (route) => route.abort())
  await field(page).fill('sandpiper nest')
  await search(page).getByText('This could not be loaded').waitFor()
  await page.unroute('**/graphql')
  await field(page).fill('sandpiper 2')
  await expect.poll(() => search(page).getByRole('listitem').count()).toBeGreaterThan(3)
})
