import type { Page } from 'playwright-core'
import { AttachedBook, AttachedCard } from 'qv-core/graphql/card/generated/mutations'
import { GetChapterChildren } from 'qv-core/graphql/card/generated/queries'
import { CreateGroup } from 'qv-core/graphql/user/generated/mutations'
import { expect } from 'vitest'
import { baseUrl, browserTest, logIn, type Person, PHONE, sendQuery, signUp } from './browserTest'

const editor = { name: 'Ruth', email: 'ruth@greenvalley.example', password: 'Kingfisher-9' }

const post = (parentUrl: string, title: string) => sendQuery(editor, AttachedCard, { parentUrl, title, body: '', type: 'text' })

/** Creates a chapter with this many posts. */
async function openChapter(title: string, posts: number) {
  const { createGroup } = await sendQuery(editor, CreateGroup, {
    input: { name: 'Bell Founders', settings: { protectionLevel: 'public' } },
  })
  const { attachedBook } = await sendQuery(editor, AttachedBook, {
    parentUrl: createGroup!.shelf!.url!,
    title: 'Bells',
    firstChapter: title,
  })
  const url = attachedBook!.children![0].url!
  for (let number = 1; number <= posts; number++) await post(url, `Name ${number}`)
  return { url, path: `/s/${createGroup!.shelf!.url}/${attachedBook!.url}/${url}` }
}

async function visit(open: (path?: string, size?: typeof PHONE) => Promise<Page>, person: Person, path: string, size?: typeof PHONE) {
  const page = await open('/join', size)
  await logIn(page, person)
  await page.goto(baseUrl + path)
  return page
}

browserTest('a vote booth is created and shows every post of its chapter', async ({ open }) => {
  const [names, noticeboard] = [await openChapter('Names for the bell', 7), await openChapter('Noticeboard', 0)]
  const page = await visit(open, editor, noticeboard.path)
  await page.locator('.postbox').click()
  const composer = page.locator('.composer')
  await composer.getByRole('button', { name: 'Everything you can post' }).click()
  await composer.getByRole('button', { name: 'Vote gallery' }).click()
  await composer.getByPlaceholder('Prompt Title...').fill('What is she called?')

  const dialogs: string[] = []
  page.on('dialog', (dialog) => {
    dialogs.push(dialog.defaultValue() || dialog.message())
    dialog.accept(dialog.defaultValue())
  })
  await composer.getByRole('button', { name: 'Create' }).click()
  await composer.getByRole('searchbox').fill('Names for the bell')
  await composer.getByRole('button', { name: 'Names for the bell' }).first().click()
  await composer.getByRole('button', { name: 'Create' }).click()
  expect(dialogs).toEqual([expect.stringMatching(/^Error/), expect.stringMatching(/> Bells > Names for the bell$/)])
  await composer.getByText('Content will appear here.').waitFor()
  await composer.getByRole('button', { name: 'Post', exact: true }).click()
  await page.locator('.vote-gallery').getByText('Name 7').waitFor()

  const { paginatedChildrenFromCard } = await sendQuery(editor, GetChapterChildren, { url: noticeboard.url, limit: 1 })
  const booth = `/c/${paginatedChildrenFromCard!.results![0].url}`
  const visitor = await open(booth)
  await visitor.getByRole('button', { name: 'Vote Up' }).click()
  await visitor.waitForURL(`${baseUrl}/join?returnTo=${booth}`)

  const reader = await signUp('Ada Lund')
  const phone = await visit(open, reader, booth, PHONE)
  await phone.clock.install()
  for (let number = 7; number > 0; number--) {
    await phone.getByRole('heading', { name: `Name ${number}`, exact: true }).waitFor()
    await phone.getByRole('button', { name: number % 2 ? 'Vote Up' : 'Skip', exact: true }).click()
  }
  await phone.getByText('That was the last one.').waitFor()
  await post(names.url, 'A late one')
  await phone.clock.fastForward(10_000)
  await phone.getByRole('heading', { name: 'A late one' }).waitFor()

  // Posts that were skipped are still open for voting in the chapter.
  const { paginatedChildrenFromCard: left } = await sendQuery(reader, GetChapterChildren, { url: names.url, limit: 20, sortType: 'vote' })
  expect(left!.results!.map(({ title }) => title)).toEqual(['A late one', ...[6, 4, 2].map((number) => `Name ${number}`)])
})
