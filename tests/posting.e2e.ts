import type { FileChooser, Page } from 'playwright-core'
import { CreateCard } from 'qv-core/graphql/card/generated/mutations'
import { GetChapterChildren } from 'qv-core/graphql/card/generated/queries'
import { AddAdminAnnouncement } from 'qv-core/graphql/notification/generated/mutations'
import { CurrentUserSimple } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  errorMessage,
  holdRequests,
  logIn,
  type OpenAs,
  type Person,
  PHONE,
  PICTURE,
  publishPost,
  RUTH,
  samplePerson,
  sendQuery,
  signUp,
  uploadSlowly,
  waitForResult,
} from './browserTest'

const [alma, noor] = [samplePerson('Alma Moreau'), samplePerson('Noor Haddad')]

const picture = (name: string) => ({ name: `${name}.png`, mimeType: 'image/png', buffer: PICTURE })

async function openHome(openAs: OpenAs, person: Person, size?: typeof PHONE) {
  const page = await openAs(person, '/home', size)
  await page.locator('.postbox').waitFor()
  return page
}

const cards = (page: Page) => page.locator('.home-feed .content-card-container')
const postButton = (page: Page) => page.locator('.composer').getByRole('button', { name: 'Post', exact: true })

async function openComposer(page: Page) {
  if (!(await page.locator('.composer').isVisible())) await page.locator('.postbox').first().click()
}

async function write(page: Page, text: string) {
  await openComposer(page)
  await page.locator('.composer .ProseMirror').click()
  await page.keyboard.insertText(text)
}

async function choose(page: Page, kind: string, files: Parameters<FileChooser['setFiles']>[0]) {
  await openComposer(page)
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: kind, exact: true }).last().click()
  await (await chooser).setFiles(files)
}

/** The posts in the person's feed, newest first. */
async function postsOf(person: Person) {
  const { currentUser } = await sendQuery(person, CurrentUserSimple, {})
  const { paginatedChildrenFromCard } = await sendQuery(person, GetChapterChildren, {
    url: currentUser!.personalUserfeed!.url!,
    limit: 10,
    sortType: 'live',
  })
  return paginatedChildrenFromCard!.results!
}

browserTest('the newsfeed loads after reloads and a refresh, and the selected feed is restored', async ({ openAs }) => {
  const page = await openHome(openAs, await signUp('Ida Reader'), PHONE)
  await cards(page).nth(3).waitFor()
  for (const reload of [() => page.reload(), () => page.reload(), () => page.getByRole('button', { name: 'Refresh' }).click()]) {
    await reload()
    await cards(page).nth(3).waitFor()
  }
  const stored = waitForResult(page, 'UpdateUser')
  await page.getByRole('button', { name: 'For you' }).click()
  await stored
  await page.reload()
  await page.getByRole('button', { name: 'Recent' }).waitFor()
})

browserTest('pictures are posted once, in the chosen order, and are visible at once', async ({ openAs }) => {
  const [ida, ben] = [await signUp('Ida Painter'), await signUp('Ben Viewer')]
  const page = await openHome(openAs, ida)
  await choose(page, 'Image', ['one', 'two', 'three'].map(picture))
  const grid = page.locator('.image-grid > button')
  await grid.nth(3).waitFor()
  await grid.first().click()
  await grid.first().click()
  await write(page, 'Three colours of the river')
  await postButton(page).dblclick()

  await cards(page).filter({ hasText: 'Three colours of the river' }).waitFor()
  const posts = await postsOf(ida)
  expect(posts.map(({ aliases }) => aliases?.map((alias) => /\w+(?=\.png)/.exec((alias as { url: string }).url)?.[0]))).toEqual([
    ['two', 'three', 'one'],
  ])
  const other = await openHome(openAs, ben)
  await other.goto(`${baseUrl}/home/RECENT`)
  // A click opens the full picture.
  const shown = cards(other).filter({ hasText: 'Three colours of the river' }).getByRole('link', { name: 'Picture 1' })
  const [full] = await Promise.all([other.waitForEvent('popup'), shown.click()])
  await full.waitForURL('**/files/**/two.png')
})

browserTest('the preview of a link stays while the user goes on typing, and does not return once it was removed', async ({ openAs }) => {
  const ida = await signUp('Ida Linker')
  const page = await openHome(openAs, ida)
  await write(page, 'Read https://example.org/alders ')
  const preview = page.locator('.link-preview')
  await preview.waitFor()
  const lookups: string[] = []
  page.on('request', (request) => request.postData()?.includes('"LinkMetaData"') && lookups.push(request.url()))
  await page.clock.install()
  // Links are looked up after a pause in typing.
  const pause = () => page.clock.runFor(1500)
  await write(page, 'and example.org/willows')
  await pause()
  await preview.waitFor()
  await page.getByRole('button', { name: 'Remove' }).click()
  await write(page, '.')
  await pause()
  expect([lookups, await preview.count()]).toEqual([[], 0])

  // The user opens the link field, closes it, and opens it again.
  const icon = page.locator('.composer').getByRole('button', { name: 'Link', exact: true })
  const field = page.getByPlaceholder('Paste Link')
  await icon.click()
  await field.fill('example.org/elms')
  expect(await postButton(page).isDisabled()).toBe(true)
  await icon.click()
  expect(await postButton(page).isEnabled()).toBe(true)
  await icon.click()
  await field.fill('the elms of Lisbon')
  await page.getByText("This link can't be posted here.").waitFor()
  expect(await postButton(page).isDisabled()).toBe(true)
  // Links to forms and maps are often this long.
  const link = `elms.example.pt/lisbon?${'elm'.repeat(100)}`
  await field.fill(link)
  await preview.waitFor()
  await postButton(page).click()
  await page.getByText('Posted successfully.').waitFor()
  expect(await postsOf(ida)).toMatchObject([{ type: 'link', links: { source: `https://${link}` } }])
})

browserTest('a link that is replaced in the text is replaced in the preview too', async ({ openAs }) => {
  const ida = await signUp('Ida Changer')
  const page = await openHome(openAs, ida)
  await write(page, 'Read https://example.org/plan/edit')
  await page.locator('.link-preview').waitFor()
  const found = waitForResult(page, 'LinkMetaData')
  await page.keyboard.press('Control+A')
  await page.keyboard.insertText('Read https://example.org/plan/view')
  await found
  await page.locator('.link-preview').waitFor()
  await postButton(page).click()
  await page.getByText('Posted successfully.').waitFor()
  expect(await postsOf(ida)).toMatchObject([{ type: 'link', links: { source: 'https://example.org/plan/view' } }])
})

browserTest('a post that cannot be sent keeps its text', async ({ openAs }) => {
  const ida = await signUp('Ida Stubborn')
  const page = await openHome(openAs, ida)
  await write(page, 'x'.repeat(2001))
  await page.getByText('-1', { exact: true }).waitFor()
  expect(await postButton(page).isDisabled()).toBe(true)
  await page.keyboard.press('Backspace')
  await expect.poll(() => postButton(page).isEnabled()).toBe(true)

  await page.route('**/upload?**', (route) => route.abort())
  await choose(page, 'Document', [{ name: 'levels.txt', mimeType: 'text/plain', buffer: Buffer.from('1.42 m') }])
  await page.getByText('The upload was interrupted. Please try again.').waitFor()
  await page.unroute('**/upload?**')
  await choose(page, 'Document', [{ name: 'levels.txt', mimeType: 'text/plain', buffer: Buffer.from('1.42 m') }])
  await page.locator('.document-attachment-editor').waitFor()

  await page.route('**/graphql', (route) => (route.request().postData()?.includes('CreateCard') ? route.abort() : route.fallback()))
  await postButton(page).click()
  await errorMessage(page).waitFor()
  await page.unroute('**/graphql')
  await postButton(page).click()
  await page.getByText('Posted successfully.').waitFor()
  expect(await postsOf(ida)).toMatchObject([{ type: 'document', links: { title: 'levels' }, body: 'x'.repeat(2000) }])
})

browserTest('clicking outside the composer does not discard the post', async ({ openAs }) => {
  const page = await openHome(openAs, alma)
  await write(page, 'Half a thought')
  // A browser extension marks the text while nothing has the focus. This must not freeze the page.
  await page.locator('.composer .ProseMirror p').evaluate((paragraph) => {
    paragraph.closest<HTMLElement>('.ProseMirror')!.blur()
    paragraph.setAttribute('data-checked', '')
  })
  await page.mouse.click(40, 500)
  await page.getByText('Are you sure you want to cancel without posting?').waitFor()
  const question = page.locator('.confirmation-modal-section')
  await question.getByRole('button', { name: 'Keep writing' }).click()
  await question.waitFor({ state: 'detached' })
  await page.locator('.composer').getByText('Half a thought').waitFor()

  await page.locator('.composer').getByRole('button', { name: 'Cancel' }).click()
  await question.getByRole('button', { name: 'Discard' }).click()
  await page.locator('.composer').waitFor({ state: 'detached' })
})

/** Invalidates the session, as after a password change on another device. */
const endSession = (page: Page) => page.evaluate(() => localStorage.setItem('jwt', `${localStorage.getItem('jwt')}x`))

/** In a single step; otherwise a query could fail first and redirect to the login. */
const endSessionAndReload = (page: Page) =>
  page.evaluate(() => {
    localStorage.setItem('jwt', `${localStorage.getItem('jwt')}x`)
    location.reload()
  })

browserTest('an unfinished post is restored after a reload, and after the session has expired', async ({ openAs }) => {
  const page = await openHome(openAs, alma)
  await write(page, 'Half a thought')
  const dialogs: string[] = []
  page.on('dialog', (dialog) => {
    dialogs.push(dialog.type())
    dialog.accept()
  })
  const draft = page.locator('.composer').getByText('Half a thought')
  await page.reload()
  await draft.waitFor()

  await endSession(page)
  // Another query may discover the expired session first.
  await postButton(page)
    .click({ timeout: 1000 })
    .catch(() => undefined)
  await page.getByText('You have been logged out.').waitFor()
  await logIn(page, alma)
  await draft.waitFor()
  expect(dialogs).toEqual(['beforeunload'])
  await postButton(page).click()
  await page.locator('.composer').waitFor({ state: 'detached' })
  await page.reload()
  await page.getByText('Share Something').first().click()
  await page.locator('.composer .ProseMirror').waitFor()
  expect(await draft.count()).toBe(0)
})

browserTest('an unfinished form is restored after the session has expired, until the user discards it', async ({ openAs }) => {
  const page = await openHome(openAs, RUTH)
  page.on('dialog', (dialog) => dialog.accept())
  await page.goto(`${baseUrl}/s/reading-room/the-kite-workshop/things-that-fly`)
  await page.locator('.postbox').first().click()
  await page.locator('.composer').getByRole('button', { name: 'Event', exact: true }).click()
  const title = page.locator('.event-form input').first()
  await title.fill('Low tide walk')
  await endSessionAndReload(page)
  await page.getByText('You have been logged out.').waitFor()
  await logIn(page, RUTH)
  await expect.poll(() => title.inputValue()).toBe('Low tide walk')

  await page.locator('.event-form').getByRole('button', { name: 'Cancel' }).click()
  await page.locator('.confirmation-modal-section').getByRole('button', { name: 'Discard' }).click()
  await title.waitFor({ state: 'detached' })
  await page.reload()
  await page.locator('.postbox').first().waitFor()
  expect(await page.locator('.composer').count()).toBe(0)

  await endSessionAndReload(page)
  await page.getByText('You have been logged out.').waitFor()
  await logIn(page, alma)
  await page.waitForURL(`${baseUrl}/home`)
})

browserTest('text typed before choosing another post type is moved to the article, or kept in the composer', async ({ openAs }) => {
  const ida = await signUp('Ida Changer')
  const page = await openHome(openAs, ida)
  await write(page, 'The river is high')
  await page.locator('.composer').getByRole('button', { name: 'Blog', exact: true }).click()
  await page.locator('.new-post-form').getByText('The river is high').waitFor()
  await page.getByPlaceholder('Enter title').fill('Water')

  // Returning to the post would cancel the upload of a picture.
  await page.locator('.new-post-form').getByRole('button', { name: 'Image', exact: true }).click()
  const finishUpload = await uploadSlowly(page, page.getByRole('button', { name: 'Upload Image' }))
  await page.getByRole('button', { name: 'Return to post' }).click()
  await page.getByRole('button', { name: 'Keep writing' }).click()
  finishUpload()
  await page.locator('.new-post-form .ProseMirror img[src*=files]').waitFor()

  const release = await holdRequests(page, '**/graphql', 'CreateCard')
  await postButton(page).click()
  await page.locator('.new-post-panel[inert]').waitFor()
  release()
  await expect
    .poll(() => postsOf(ida))
    .toMatchObject([{ type: 'blog', title: 'Water', body: expect.stringMatching(/river\.png\)\s+The river is high/) }])

  // A header post has no body, so the text stays in the composer.
  await logIn(page, RUTH)
  await page.goto(`${baseUrl}/s/harbour-commons/channels/a-name-for-the-ferry`)
  await write(page, 'It needs a name')
  const choosePostType = async (kind: string) => {
    await page.getByRole('button', { name: 'Everything you can post' }).click()
    await page.locator('.post-type-grid').getByRole('button', { name: kind, exact: true }).click()
  }
  await choosePostType('Header')
  await page.getByPlaceholder('Header text...').fill('The ferry')
  await page.locator('.new-post-form').getByRole('button', { name: 'Create' }).click()
  await page.getByText('It stays here, so that you can post it afterwards.').waitFor()
  // A new attachment only replaces the header after a confirmation.
  await page.locator('.composer').getByRole('button', { name: 'Image', exact: true }).click()
  await page.getByText('A post can only have one attachment. Replace it?').waitFor()
  const files = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Replace' }).click()
  // The header stays until a file is chosen.
  await files
  await postButton(page).click()
  await page.locator('.composer .ProseMirror').getByText('It needs a name').waitFor()
  await postButton(page).click()
  await page.locator('.composer').waitFor({ state: 'detached' })
  const { paginatedChildrenFromCard } = await sendQuery(RUTH, GetChapterChildren, {
    url: 'a-name-for-the-ferry',
    limit: 2,
    sortType: 'live',
  })
  expect(paginatedChildrenFromCard!.results).toMatchObject([
    { type: 'text', body: 'It needs a name' },
    { type: 'header', title: 'The ferry', body: '' },
  ])
})

/** Types that open a link field or a file dialog instead of a form. */
const WITHOUT_FORM = ['Image', 'Square images', 'Link', 'Video', 'Document', 'Story']

browserTest('switching between post types never discards typed text without asking', async ({ openAs }) => {
  const page = await openHome(openAs, RUTH)
  page.on('dialog', (dialog) => dialog.accept())
  await page.goto(`${baseUrl}/s/harbour-commons/channels/a-name-for-the-ferry`)
  await write(page, 'Call it Kittiwake')
  const openTypes = () => page.getByRole('button', { name: 'Everything you can post' }).click()
  const backToPost = page.getByRole('button', { name: 'Return to post' })
  const types = page.locator('.post-type-grid button')
  await openTypes()
  const withForm = (await types.allInnerTexts()).filter((type) => !WITHOUT_FORM.includes(type))
  expect(withForm.length).toBeGreaterThan(10)

  for (const type of withForm) {
    const panel = page.locator('.new-post-form')
    const form = panel.or(page.locator('#full-screen-modal.open'))
    const fields = form.locator('textarea:visible, input:is([type=text], :not([type])):visible').and(page.locator(':not([role=search] *)'))
    const openForm = async () => {
      if (!(await types.first().isVisible())) await openTypes()
      await types.filter({ hasText: new RegExp(`^${type}$`) }).click()
      await form.locator('h2, h3, .ProseMirror').first().waitFor()
    }
    await openForm()
    const isPanel = await panel.isVisible()
    // Forms that only search for a channel or group have no text to keep.
    if (!isPanel || (await fields.count())) {
      await fields.first().fill(`Kept by ${type}`)
      if (isPanel) {
        await backToPost.click()
        await openForm()
      } else {
        await form
          .getByRole('button', { name: /^(Cancel|Close)$/ })
          .first()
          .click()
        await page.getByRole('button', { name: 'Keep writing' }).click()
      }
      await expect.poll(() => fields.first().inputValue()).toBe(`Kept by ${type}`)
    }
    if (!isPanel) {
      await form
        .getByRole('button', { name: /^(Cancel|Close)$/ })
        .first()
        .click()
      await page.getByRole('button', { name: 'Discard' }).click()
      await form.waitFor({ state: 'detached' })
    }
    await backToPost.click()
    await page.locator('.composer .ProseMirror').getByText('Call it Kittiwake').waitFor()
  }

  await page.reload()
  await postButton(page).click()
  // The composer stays open with the first unfinished form.
  const articleTitle = page.getByPlaceholder('Article/Paper Title...')
  await page.getByText('Posted successfully.').waitFor()
  expect(await articleTitle.inputValue()).toBe('Kept by Research')
  await page.locator('.composer').getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Discard' }).click()
  await page.locator('.composer').waitFor({ state: 'detached' })
})

browserTest('a post written on a card that collects several channels is added to the selected channel', async ({ openAs }) => {
  const channel = 'spring-clean-up'
  const board = await publishPost(noor, { type: 'metachannel', aliases: [{ url: channel, type: 'chapter' }] })
  const page = await openAs(alma, `/c/${board.url}`)
  await write(page, 'I bring the long gloves')
  await postButton(page).click()
  await page.getByText('Posted successfully.').waitFor()
  await page.locator('.meta-channel .content-card-container').filter({ hasText: 'I bring the long gloves' }).waitFor()
  const { paginatedChildrenFromCard } = await sendQuery(noor, GetChapterChildren, { url: channel, limit: 1, sortType: 'live' })
  expect(paginatedChildrenFromCard!.results).toMatchObject([{ body: 'I bring the long gloves' }])
})

browserTest('a group info card is added at the selected position', async ({ openAs }) => {
  const page = await openAs(RUTH, '/s/harbour-commons/channels/a-name-for-the-ferry')
  await page.locator('.postbox').first().click()
  await page.getByRole('button', { name: 'Everything you can post' }).click()
  await page.getByRole('button', { name: 'Dynamic card' }).click()
  await page.getByRole('button', { name: 'Group Info Card' }).click()
  await page.getByText('Group Speakers').click()
  await page.getByLabel('Position').fill('3')
  const placed = waitForResult(page, '"rankOrder":3')
  await page.getByRole('button', { name: 'Save' }).click()
  await placed
  const { paginatedChildrenFromCard } = await sendQuery(RUTH, GetChapterChildren, {
    url: 'a-name-for-the-ferry',
    limit: 1,
    sortType: 'live',
  })
  expect(paginatedChildrenFromCard!.results).toMatchObject([{ type: 'dynamic', subtype: 'Group Speakers', body: '' }])
})

browserTest("users cannot post under another name, in another person's feed, or as an announcement without permission", async () => {
  const ida = await signUp('Ida Stranger')
  const { currentUser } = await sendQuery(alma, CurrentUserSimple, {})
  const feed = currentUser!.personalUserfeed!.url!
  const before = await postsOf(alma)
  const own = (await sendQuery(ida, CurrentUserSimple, {})).currentUser!.personalUserfeed!.url!
  const answers = await Promise.allSettled([
    sendQuery(ida, CreateCard, { input: { parentUrl: own, type: 'text', body: 'I am Alma', authorID: currentUser!._id } }),
    sendQuery(ida, CreateCard, { input: { parentUrl: feed, type: 'text', body: 'In her feed' } }),
    sendQuery(alma, AddAdminAnnouncement, { cardUrl: 'harbour-commons', message: 'Free bread' }),
  ])
  expect(answers.map(({ status }) => status)).toEqual(['rejected', 'rejected', 'rejected'])
  expect(await postsOf(alma)).toEqual(before)
  expect(await postsOf(ida)).toEqual([])
  await sendQuery(RUTH, AddAdminAnnouncement, { cardUrl: 'harbour-commons', message: 'The ferry runs again' })
})
