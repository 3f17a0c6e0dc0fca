import type { Page } from 'playwright-core'
import { AttachedBook } from 'qv-core/graphql/card/generated/mutations'
import { CardToEdit, GetChapterChildren } from 'qv-core/graphql/card/generated/queries'
import { expect } from 'vitest'
import { baseUrl, browserTest, createGroup, errorMessage, logIn, RUTH, sendQuery, uploadSlowly } from './browserTest'

async function openChapter(name: string) {
  const group = await createGroup(name)
  const shelf = group.shelf!.url!
  const { attachedBook } = await sendQuery(RUTH, AttachedBook, { parentUrl: shelf, title: name, firstChapter: name })
  const chapter = attachedBook!.children![0].url!
  return { chapter, path: `/s/${shelf}/${attachedBook!.url}/${chapter}` }
}

async function openForm(page: Page, path: string, kind: string) {
  // A click on a page that is still sliding in could scroll back to the one before.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.goto(baseUrl + path)
  await page.locator('.new-post-box .postbox').first().click()
  await page.getByRole('button', { name: 'Everything you can post' }).click()
  await page.locator('.post-type-grid').getByRole('button', { name: kind, exact: true }).click()
  return page.locator('.lesson-form')
}

async function newestCard(chapter: string) {
  const { paginatedChildrenFromCard } = await sendQuery(RUTH, GetChapterChildren, { url: chapter, limit: 1 })
  const { cardByUrl } = await sendQuery(RUTH, CardToEdit, { url: paginatedChildrenFromCard!.results![0].url! })
  return { ...cardByUrl!, date: cardByUrl!.date?.publish }
}

async function changeTitle(page: Page, path: string, from: string, to: string) {
  await page.goto(baseUrl + path)
  await page.locator('.content-card-container', { hasText: from }).first().getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click()
  const form = page.locator('.lesson-form')
  await form.getByLabel('Title').first().fill(to)
  await form.getByRole('button', { name: 'Update' }).click()
  await form.waitFor({ state: 'detached' })
}

async function submitQuestion(page: Page, prompt: string) {
  const editor = page.locator('.entry-editor')
  await editor.getByLabel('Prompt', { exact: true }).fill(prompt)
  await editor.getByRole('button', { name: 'Submit' }).click()
  await editor.waitFor({ state: 'detached' })
}

browserTest('a survey and a course can be created, and changing the title keeps everything else', async ({ open }) => {
  const { chapter, path } = await openChapter('Rope School')
  const page = await open('/join')
  await logIn(page, RUTH)

  const survey = await openForm(page, path, 'Survey')
  await survey.getByText("you won't see their answers").waitFor()
  await survey.getByLabel('Title').fill('Which knots do you know?')
  // This must not publish the survey yet.
  await page.keyboard.press('Enter')
  await survey.getByRole('button', { name: 'Add Question' }).click()
  await submitQuestion(page, 'Your first knot?')
  await page.route('**/graphql', (route) => route.abort())
  await survey.getByRole('button', { name: 'Create' }).click()
  await errorMessage(page).waitFor()
  await page.unroute('**/graphql')
  // Pressing Enter, because another click this soon would count as a double click.
  await survey.getByRole('button', { name: 'Create' }).press('Enter')
  await survey.waitFor({ state: 'detached' })
  const firstSurvey = await newestCard(chapter)
  expect(firstSurvey.surveyQuestions).toMatchObject([{ _id: expect.any(String), type: 'Text', prompt: 'Your first knot?' }])
  await changeTitle(page, path, 'Which knots do you know?', 'Knots')
  expect(await newestCard(chapter)).toEqual({ ...firstSurvey, title: 'Knots' })

  const course = await openForm(page, path, 'Course')
  await course.getByLabel('Title').first().fill('The bowline')
  await course.getByLabel('Video URL').first().fill('https://example.org/bowline.mp4')
  await course.getByText('Allow Public Completions').click()
  await course.getByRole('button', { name: 'Levels', exact: true }).click()
  await course.getByRole('button', { name: 'Add Level' }).click()
  const level = course.locator('.lesson-form-pages > section:not([inert])', { hasText: 'Level Details' })
  await level.getByLabel('Title').fill('With one hand')
  await level.getByRole('button', { name: 'Add Question' }).last().click()
  await submitQuestion(page, 'Did it hold?')
  await course.getByRole('button', { name: 'Back' }).click()
  await course.locator('.lesson-levels').getByRole('button', { name: 'Delete' }).last().click()
  await page.getByText('Delete "With one hand" with all its steps?').waitFor()
  await page.getByRole('button', { name: 'Cancel' }).last().click()
  await course.getByRole('button', { name: 'Create' }).click()
  await course.waitFor({ state: 'detached' })
  const firstCourse = await newestCard(chapter)
  expect(firstCourse).toMatchObject({
    links: { source: 'https://example.org/bowline.mp4' },
    courseItems: {
      publicCompletions: true,
      levels: [{ title: 'New Level' }, { title: 'With one hand', postSurvey: [{ _id: expect.any(String), prompt: 'Did it hold?' }] }],
    },
  })
  await changeTitle(page, path, 'The bowline', 'One good knot')
  expect(await newestCard(chapter)).toEqual({ ...firstCourse, title: 'One good knot' })
})

browserTest('saving a course waits for a picture upload in a level that is no longer open', async ({ open }) => {
  const { chapter, path } = await openChapter('River School')
  const page = await open('/join')
  await logIn(page, RUTH)
  const course = await openForm(page, path, 'Course')
  await course.getByLabel('Title').first().fill('Reading a gauge')
  await course.getByRole('button', { name: 'Levels', exact: true }).click()
  await course.getByRole('button', { name: 'Add Level' }).click()
  const level = course.locator('.lesson-form-pages > section:not([inert])', { hasText: 'Level Details' })
  const release = await uploadSlowly(page, level.getByRole('button', { name: 'Upload New Image' }).last())
  await course.getByRole('button', { name: 'Levels', exact: true }).click()
  await level.waitFor({ state: 'detached' })
  const create = course.getByRole('button', { name: 'Create' })
  expect(await create.isDisabled()).toBe(true)
  release()
  await create.click()
  await course.waitFor({ state: 'detached' })
  const { courseItems } = await newestCard(chapter)
  expect(courseItems!.levels!.at(-1)!.media).toMatch(/river\.png$/)
})
