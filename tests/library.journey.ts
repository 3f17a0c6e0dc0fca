import { AttachedBook, AttachedCard, AttachedChapter, AttachedShelf } from 'qv-core/graphql/card/generated/mutations'
import { expect } from 'vitest'
import { ask, journey } from './journey'

const editor = { name: 'Ruth', email: 'ruth@greenvalley.example', password: 'Kingfisher-9' }

/** A shelf of the town's library with one book. */
async function openShelf(chapters: string[]) {
  const { attachedShelf } = await ask(editor, AttachedShelf, { parentUrl: 'quorvane', title: 'Harvest Fair' })
  const shelf = attachedShelf!.url!
  const { attachedBook } = await ask(editor, AttachedBook, { parentUrl: shelf, title: 'The Contest', firstChapter: chapters[0] })
  const urls = [attachedBook!.children![0].url!]
  for (const title of chapters.slice(1)) {
    urls.push((await ask(editor, AttachedChapter, { parentUrl: attachedBook!.url!, title })).attachedChapter!.url!)
  }
  return { shelf, urls }
}

const post = (parentUrl: string, title: string) => ask(editor, AttachedCard, { parentUrl, title, body: '', type: 'text' })

journey('a hall watches the leaders of a shelf while others post', async ({ open }) => {
  const { shelf, urls } = await openShelf(['Rules', 'Loaf', 'Carrot', 'Neighbour', 'Repair', 'Poem'])
  const page = await open(`/bigscreen/${shelf}`)
  const columns = page.locator('.leaderboard-column')
  await columns.first().waitFor()
  expect(await columns.locator('h2').allTextContents()).toEqual(['Loaf', 'Carrot', 'Neighbour', 'Repair'])

  await post(urls[1], 'Maple rye')
  await columns.first().getByText('Maple rye').waitFor()

  const fullScreen = await open(`/fs/${shelf}`)
  const titles = fullScreen.locator('.leaderboard-column > h2')
  await fullScreen.getByText('Maple rye').waitFor()
  const forward = fullScreen.getByRole('button', { name: 'Further chapters' })
  await forward.click()
  await forward.click()
  await forward.waitFor({ state: 'detached' })
  expect(await titles.allTextContents()).toEqual(['Carrot', 'Neighbour', 'Repair', 'Poem'])
})
