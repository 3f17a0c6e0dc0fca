import type { Page } from 'playwright-core'
import { AttachedBook, AttachedCard } from 'qv-core/graphql/card/generated/mutations'
import { CardToEdit, GetChapterChildren } from 'qv-core/graphql/card/generated/queries'
import { expect } from 'vitest'
import { browserTest, createGroup, holdRequests, PHONE, PICTURE, RUTH, sendQuery, signUp } from './browserTest'

/** Creates an empty chapter, and another one that can be found by searching. */
async function openChapter(name: string) {
  const group = await createGroup(name)
  const shelf = group.shelf!.url!
  const attach = async (title: string) => {
    const { attachedBook } = await sendQuery(RUTH, AttachedBook, { parentUrl: shelf, title, firstChapter: title })
    return { book: attachedBook!.url!, chapter: attachedBook!.children![0].url! }
  }
  const [{ book, chapter }, other] = [await attach(`${name} news`), await attach(`${name} ideas`)]
  await sendQuery(RUTH, AttachedCard, { parentUrl: other.chapter, title: 'A first one', body: '', type: 'text' })
  return { chapter, path: `/s/${shelf}/${book}/${chapter}` }
}

async function openForm(page: Page, kind: string) {
  await page.locator('.new-post-box .postbox').first().click()
  const composer = page.locator('.composer')
  await chooseType(composer, kind)
  return composer
}

async function chooseType(composer: ReturnType<Page['locator']>, type: string) {
  await composer.getByRole('button', { name: 'Everything you can post' }).click()
  await composer.locator('.post-type-grid').getByRole('button', { name: type, exact: true }).click()
}

async function search(composer: ReturnType<Page['locator']>, text: string) {
  await composer.getByRole('searchbox').fill(text)
  await composer.locator('.search-list-item', { hasText: text }).first().click()
}

/** The newest card of the chapter, with all fields that editors see. */
async function newestCard(chapter: string) {
  const { paginatedChildrenFromCard } = await sendQuery(RUTH, GetChapterChildren, { url: chapter, limit: 1 })
  const { cardByUrl } = await sendQuery(RUTH, CardToEdit, { url: paginatedChildrenFromCard!.results![0].url! })
  return { ...cardByUrl!, date: cardByUrl!.date?.publish }
}

async function changeTitle(page: Page, card: string, title: string) {
  await page
    .locator('.content-card-container', { has: page.locator(card) })
    .first()
    .getByRole('button', { name: 'Menu' })
    .click()
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click()
  const editor = page.getByRole('dialog')
  await editor.locator('[name=title]').first().fill(title)
  await editor.getByRole('button', { name: 'Save', exact: true }).first().click()
  await editor.waitFor({ state: 'detached' })
}

browserTest('link tiles keep the order in which they were dragged, and open the right pages', async ({ openAs }) => {
  const { chapter, path } = await openChapter('Bell Founders')
  const page = await openAs(RUTH, path)
  const composer = await openForm(page, 'Link tiles')
  await search(composer, 'Bell Founders ideas')
  await composer.getByRole('tab', { name: 'Add Group' }).click()
  await search(composer, 'Bell Founders')
  await composer.getByRole('tab', { name: 'Add External Link' }).click()
  await composer.getByPlaceholder('Enter label for external link').fill('Elsewhere')
  await composer.getByPlaceholder('Enter external link URL').fill('https://example.org/bells')
  await page.keyboard.press('Enter')
  for (const index of [2, 1]) {
    await composer.locator('.drag-handle').nth(index).focus()
    await page.keyboard.press('ArrowLeft')
  }
  // The last link is typed, but not added to the list. It must be posted too.
  await composer.getByPlaceholder('Enter external link URL').fill('example.org/ropes')
  await composer.getByRole('button', { name: 'Create', exact: true }).click()
  await composer.getByRole('button', { name: 'Post', exact: true }).click()
  await composer.waitFor({ state: 'detached' })

  const phone = await openAs(await signUp('Ada Lund'), path, PHONE)
  const tiles = phone.locator('.link-tile')
  await tiles.nth(3).waitFor()
  expect(await tiles.allInnerTexts()).toEqual(['Elsewhere', 'Bell Founders ideas', 'Bell Founders', 'example.org/ropes'])
  expect(await tiles.first().getAttribute('href')).toBe('https://example.org/bells')

  const before = await newestCard(chapter)
  await changeTitle(page, '.link-tiles', 'Far away')
  const [first, ...others] = before.aliases!
  expect(await newestCard(chapter)).toEqual({ ...before, aliases: [{ ...first, title: 'Far away' }, ...others] })
})

browserTest('a publication keeps all other fields when its title is changed, and a postbox can be created', async ({ openAs }) => {
  const { chapter, path } = await openChapter('Organ Builders')
  const page = await openAs(RUTH, path)
  const composer = await openForm(page, 'Research')
  await composer.getByLabel('Article/Paper Title').fill('On pipes')
  for (const author of ['Ida Breg', 'Ida Berg']) {
    await composer.getByPlaceholder('Author Name...').fill(author)
    await page.keyboard.press('Enter')
  }
  await composer.getByRole('button', { name: 'Remove Ida Breg' }).click()
  await composer.getByRole('button', { name: 'Return to post' }).click()
  await chooseType(composer, 'Research')
  await composer.getByRole('button', { name: 'Create', exact: true }).click()
  await composer.getByText('By Ida Berg').waitFor()
  await composer.getByRole('button', { name: 'Post', exact: true }).click()
  await composer.waitFor({ state: 'detached' })
  const publication = await newestCard(chapter)
  await changeTitle(page, '.research-item', 'On reeds')
  expect(await newestCard(chapter)).toEqual({ ...publication, title: 'On reeds' })

  await openForm(page, 'Postbox')
  await search(composer, 'Organ Builders ideas')
  await composer.locator('[name=prompt]').fill('What shall we build?')
  await composer.getByRole('button', { name: 'Create', exact: true }).click()
  await composer.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'What shall we build?' }).waitFor()
})

browserTest('an article waits for its pictures to upload, and shows a card for the group it mentions', async ({ openAs }) => {
  const { chapter, path } = await openChapter('Clock Makers')
  const page = await openAs(RUTH, path)
  const composer = await openForm(page, 'Blog')
  await composer.locator('[name=title]').fill('A long story')
  await composer.locator('.ProseMirror').click()
  await page.keyboard.insertText('Once upon a time [qv:HARBOUR:The Harbour]')

  const release = await holdRequests(page, '**/upload**')
  const chooser = page.waitForEvent('filechooser')
  await composer.getByRole('button', { name: 'Edit Cover Image' }).click()
  await (await chooser).setFiles({ name: 'clock.png', mimeType: 'image/png', buffer: PICTURE })
  const post = composer.locator('.create-form-submit')
  await expect.poll(() => post.getAttribute('aria-busy')).toBe('true')
  release()
  await expect.poll(() => post.getAttribute('aria-busy')).not.toBe('true')
  await post.click()
  await composer.waitFor({ state: 'detached' })
  expect(await newestCard(chapter)).toMatchObject({
    type: 'blog',
    title: 'A long story',
    body: 'Once upon a time [qv:HARBOUR:The Harbour]',
    media: { thumb: expect.stringMatching(/clock|files/) },
  })

  await page.locator('.blog-item').click()
  await page.getByRole('link', { name: 'Join Group The Harbour' }).click()
  await page.waitForURL('**/signup-group/HARBOUR')
})

browserTest('an editor can change the author of an existing article', async ({ openAs }) => {
  const { chapter, path } = await openChapter('Bell Writers')
  await sendQuery(RUTH, AttachedCard, { parentUrl: chapter, type: 'blog', title: 'Cast in May', body: 'It rang.' })
  const page = await openAs(RUTH, path)
  await page.locator('.content-card-container', { hasText: 'Cast in May' }).getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click()
  await page.getByRole('button', { name: 'Change Author' }).click()
  await page.getByPlaceholder('Search user by name...').fill('Alma')
  await page.locator('.author-search-results .search-list-item', { hasText: 'Alma Moreau' }).first().click()
  await page.getByText('Selected Author: Alma Moreau').waitFor()
  await page.getByRole('button', { name: 'Save author' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Save', exact: true }).first().click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(await newestCard(chapter)).toMatchObject({ title: 'Cast in May', author: { profile: { full_name: 'Alma Moreau' } } })
})

browserTest('an existing picture post accepts any number of new pictures, but a square one only ten at a time', async ({ openAs }) => {
  const { chapter, path } = await openChapter('Bell Painters')
  const pictures = Array.from({ length: 15 }, (_, index) => ({ name: `${index}.png`, mimeType: 'image/png', buffer: PICTURE }))
  for (const [type, accepted] of [
    ['image', 15],
    ['image_square', 10],
  ] as const) {
    await sendQuery(RUTH, AttachedCard, { parentUrl: chapter, type, title: type, body: '', mediaThumb: '/images/scenes/soil.jpg' })
    const page = await openAs(RUTH, path)
    await page.locator('.content-card-container', { hasText: type }).first().getByRole('button', { name: 'Menu' }).click()
    await page.getByRole('menuitem', { name: 'Edit', exact: true }).click()
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: 'Upload more' }).click()
    await (await chooser).setFiles(pictures)
    if (type === 'image_square') {
      await page.getByText('Only the first 10 files were added.').waitFor()
      await page.getByRole('button', { name: 'Upload', exact: true }).click()
    }
    await page.getByRole('button', { name: `Picture ${accepted + 1}`, exact: true }).waitFor()
    await page.getByRole('dialog').getByRole('button', { name: 'Save', exact: true }).first().click()
    await page.getByRole('dialog').first().waitFor({ state: 'detached' })
    expect((await newestCard(chapter)).aliases).toHaveLength(accepted + 1)
  }
})

browserTest('a header post has a preview before it is posted', async ({ openAs }) => {
  const { chapter, path } = await openChapter('Bell Ringers')
  const page = await openAs(RUTH, path)
  const composer = await openForm(page, 'Header')
  await composer.getByPlaceholder('Header text...').fill('What we agreed on')
  await composer.getByRole('button', { name: 'Create', exact: true }).click()
  await composer.getByRole('heading', { name: 'What we agreed on' }).waitFor()
  await composer.getByRole('button', { name: 'Post', exact: true }).click()
  await composer.waitFor({ state: 'detached' })
  expect(await newestCard(chapter)).toMatchObject({ type: 'header', title: 'What we agreed on' })
})
