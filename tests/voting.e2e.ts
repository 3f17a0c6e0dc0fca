import { AttachedBook, AttachedCard } from 'qv-core/graphql/card/generated/mutations'
import { GetChapterChildren } from 'qv-core/graphql/card/generated/queries'
import { expect } from 'vitest'
import { baseUrl, browserTest, createGroup, PHONE, RUTH, samplePerson, sendQuery } from './browserTest'

const post = (parentUrl: string, title: string) => sendQuery(RUTH, AttachedCard, { parentUrl, title, body: '', type: 'text' })

/** Creates a chapter with this many posts. */
async function openChapter(title: string, posts: number) {
  const group = await createGroup('Bell Founders')
  const { attachedBook } = await sendQuery(RUTH, AttachedBook, {
    parentUrl: group.shelf!.url!,
    title: 'Bells',
    firstChapter: title,
  })
  const url = attachedBook!.children![0].url!
  for (let number = 1; number <= posts; number++) await post(url, `Name ${number}`)
  return { url, path: `/s/${group.shelf!.url}/${attachedBook!.url}/${url}` }
}

browserTest('a vote gallery is created and shows every post of its chapter', async ({ open, openAs }) => {
  const [names, noticeboard] = [await openChapter('Names for the bell', 7), await openChapter('Noticeboard', 0)]
  const page = await openAs(RUTH, noticeboard.path)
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

  const { paginatedChildrenFromCard } = await sendQuery(RUTH, GetChapterChildren, { url: noticeboard.url, limit: 1 })
  const gallery = `/c/${paginatedChildrenFromCard!.results![0].url}`
  const visitor = await open(gallery)
  await visitor.getByRole('button', { name: 'Vote Up' }).click()
  await visitor.waitForURL(`${baseUrl}/join?returnTo=${gallery}`)

  // New members can only vote here once they have confirmed their email address.
  const reader = samplePerson('Alma Moreau')
  const phone = await openAs(reader, gallery, PHONE)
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
  const { paginatedChildrenFromCard: remaining } = await sendQuery(reader, GetChapterChildren, {
    url: names.url,
    limit: 20,
    sortType: 'vote',
  })
  expect(remaining!.results!.map(({ title }) => title)).toEqual(['A late one', ...[6, 4, 2].map((number) => `Name ${number}`)])
})
