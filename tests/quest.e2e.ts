import type { Page } from 'playwright-core'
import { CreateCard } from 'qv-core/graphql/card/generated/mutations'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { addOrUpdateCourseSurveyAnswers } from 'qv-core/graphql/quest/generated/mutations'
import { UserCourse } from 'qv-core/graphql/quest/generated/queries'
import { UpdateUser } from 'qv-core/graphql/user/generated/mutations'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  errorMessage,
  holdRequests,
  idOf,
  logIn,
  type OpenAs,
  PHONE,
  publishPost,
  samplePerson,
  sendQuery,
  signUp,
  uploadSlowly,
} from './browserTest'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })

/** Opens the stop with this name. */
const visit = (page: Page, stop: string) => page.getByRole('listitem').getByRole('button', { name: stop, exact: true }).click()

async function readStory(page: Page, story: string, pictures: number) {
  await visit(page, story)
  for (let seen = 0; seen < pictures; seen += 1) await button(page, 'Next').click()
  await page.locator('.quest-story-viewer').waitFor({ state: 'detached' })
}

/** Submits the answers on the screen, with a double click as children do. */
async function submit(page: Page) {
  await button(page, 'Submit').dblclick({ delay: 60 })
  await button(page, 'Ok').click()
}

/** Completes all tasks of a level in order, with double taps as children do. */
async function doTasks(page: Page) {
  const task = page.locator('.course-card-level-task button')
  const ticked = page.locator('.course-card-level-task button[aria-pressed="true"]')
  await task.first().waitFor()
  for (let count = await ticked.count(); count < (await task.count()); count++) {
    await task.nth(count).scrollIntoViewIfNeeded()
    const { x, y, width, height } = (await task.nth(count).boundingBox())!
    for (let tap = 0; tap < 2; tap++) await page.touchscreen.tap(x + width / 2, y + height / 2)
    await expect.poll(() => ticked.count()).toBe(count + 1)
    // An earlier tap would be ignored as part of the previous double tap.
    await page.waitForTimeout(500)
  }
  await button(page, 'Finish').click()
}

/** Goes from a creation's slides through its course to the final screen. */
async function buildLevel(page: Page, level: string, takeCourse: () => Promise<void>) {
  const slides = page.locator('.level-select')
  await slides.getByText(level).click()
  await slides.getByText('Start').click()
  await takeCourse()
  await page.getByText('Great Job!').waitFor()
}

/** Starts the quest as a new user and answers the first questions, without submitting them. */
async function startQuest(openAs: OpenAs, name: string) {
  const page = await openAs(await signUp(name), '/quest/sky-forge', PHONE)
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await readStory(page, 'Why things fly', 3)
  await visit(page, 'What is wind?')
  await button(page, 'Warm air that rises').click()
  // The user swipes to the second question.
  await page.mouse.wheel(PHONE.width, 0)
  await page.locator('.carousel > :not([inert])', { hasText: 'How windy is it' }).waitFor()
  await button(page, 'Next').click()
  return page
}

browserTest('in a right-to-left language, the next question comes from the left', async ({ openAs }) => {
  const person = await signUp('Lina Haddad')
  await sendQuery(person, UpdateUser, { _id: await idOf(person), language: 'ar' })
  const page = await openAs(person, '/quest/sky-forge', PHONE)
  await readStory(page, 'Why things fly', 3)
  await visit(page, 'What is wind?')
  await button(page, 'Warm air that rises').click()
  await button(page, 'Next').click()
  const question = page.locator('.carousel > *', { hasText: 'How windy is it' })
  await expect.poll(async () => (await question.boundingBox())?.x).toBe(0)
})

browserTest('a story moves on by itself, except for keyboard users and with reduced motion', async ({ openAs }) => {
  const page = await openAs(await signUp('Ada Berg'), '/quest/sky-forge', PHONE)
  await visit(page, 'Why things fly')
  const countTimers = () => page.locator('.story-bars > .current').evaluate((bar) => bar.getAnimations().length)
  expect(await countTimers()).toBe(1)
  await page.emulateMedia({ reducedMotion: 'reduce' })
  expect(await countTimers()).toBe(0)
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  expect(await countTimers()).toBe(1)
  await page.keyboard.press('Escape')
  await page.locator('.story-player').waitFor({ state: 'detached' })
  await button(page, 'Why things fly').press('Enter')
  expect(await countTimers()).toBe(0)
})

browserTest('a new user completes a quest and finds the credential in their profile', async ({ openAs }) => {
  const page = await startQuest(openAs, 'Ida Berg')
  await submit(page)
  await visit(page, 'Look up')
  // The composer opens above the bottom sheet.
  await button(page, 'What flew past you today?').click()
  await page.locator('.lightbox-wrapper').getByRole('button', { name: 'Cancel' }).click()
  await button(page, 'Done, on we go').click()

  // The next section unlocks when something has been built.
  await button(page, 'What do you want to build?').click()
  await button(page, 'A kite').click()
  const courseButton = page.locator('.level-select-footer .dsc-medium')
  await buildLevel(page, 'A cross', async () => {
    await courseButton.click()
    await courseButton.and(button(page, 'Start')).click()
    await button(page, 'Next').click()
    await doTasks(page)
  })
  for (const level of ['A diamond', 'A kite']) {
    await page.locator('.completion').getByText(level).click()
    await buildLevel(page, level, async () => {
      await courseButton.click()
      await doTasks(page)
      await submit(page)
    })
  }
  await button(page, 'Close').last().click()

  await readStory(page, 'Letting go', 2)
  await visit(page, 'What stays with you?')
  await page.getByLabel('Three things that you can do now 1').fill('Tie a knot')
  await submit(page)
  await readStory(page, 'Show it to a neighbour', 2)
  await button(page, 'What you earned').click()
  await page.getByText('You completed the quest!').waitFor()
  await page.locator('.vc-thumb').waitFor()

  await page.goto(`${baseUrl}/u/profile`)
  expect(await page.locator('.earned-credentials').innerText()).toContain('Sky Forge')
})

browserTest('answers that could not be sent are restored after a reload', async ({ openAs }) => {
  const page = await startQuest(openAs, 'Ben Carter')
  await page.context().setOffline(true)
  await submit(page)
  await errorMessage(page).waitFor()
  await page.context().setOffline(false)
  await page.reload()
  expect(await button(page, 'Warm air that rises').getAttribute('aria-pressed')).toBe('true')
})

browserTest('a story that is read before the server has responded still counts as completed', async ({ openAs }) => {
  const page = await openAs(await signUp('Cleo Dahl'), '/home', PHONE)
  const release = await holdRequests(page, '**/graphql**', 'QuestById')
  await page.goto(`${baseUrl}/quest/sky-forge`)
  await readStory(page, 'Why things fly', 3)
  release()
  await visit(page, 'What is wind?')
  await page.getByText('Where does wind come from?').waitFor()
})

browserTest('for a quest in a private group, visitors are sent to the login and other users to the group', async ({ open }) => {
  const noor = samplePerson('Noor Haddad')
  const input = { parentUrl: 'water-levels', type: 'rainbow_road', subtype: 'QUESTABLE_RAINBOW_ROAD', title: 'Up to the spring' }
  const path = `/quest/${(await sendQuery(noor, CreateCard, { input })).attachedCard!.url}`
  const page = await open(path)
  await page.locator('.private-content-wall').getByRole('link', { name: 'Log in' }).click()
  await page.waitForURL(`${baseUrl}/login?returnTo=${path}`)

  await logIn(page, await signUp('Ove Lind'))
  await page.goto(baseUrl + path)
  await page.getByRole('link', { name: 'View the group' }).waitFor()
})

browserTest('a survey outside of a quest says that nobody else sees the answers, and keeps them for the next visit', async ({ openAs }) => {
  const ida = await signUp('Ida Berg')
  const surveyQuestions = [{ type: 'Text' as const, subtype: 'ShortAnswer' as const, prompt: 'Your first knot?' }]
  const { url } = await publishPost(ida, { type: 'survey', title: 'Knots', surveyQuestions })
  const page = await openAs(ida, `/survey/${url}?returnTo=/home`, PHONE)
  await page.getByText('nobody else can see your answers').waitFor()
  await page.getByRole('textbox').fill('A bowline')
  await page.getByRole('button', { name: 'Close', exact: true }).first().click()
  await page.waitForURL('**/home')
  await page.goBack()
  await expect.poll(() => page.getByRole('textbox').inputValue()).toBe('A bowline')
})

browserTest('a course that is open shows the answers that its user has given on another device since', async ({ openAs }) => {
  const ida = await signUp('Ida Berg')
  const page = await openAs(ida, '/course/two-knots', PHONE)
  await button(page, 'Next').click()
  const { cardByUrl } = await sendQuery(ida, SingleCardByURL, { url: 'two-knots' })
  const { getUserCourse } = await sendQuery(ida, UserCourse, { courseId: cardByUrl!._id })
  const questionId = cardByUrl!.courseItems!.levels![0]!.preSurvey![0]!._id
  const questionAndAnswers = [{ questionId, answer: 'It swam away' }]
  await sendQuery(ida, addOrUpdateCourseSurveyAnswers, { input: { userCourseId: getUserCourse!._id, position: 'pre', questionAndAnswers } })
  await page.getByText('Start', { exact: true }).first().click()
  await page.getByRole('button', { name: 'It swam away', pressed: true }).waitFor()
})

browserTest('two browser tabs with the same survey keep all answers, also a photo that is still uploading', async ({ open }) => {
  const ida = await signUp('Ida Berg')
  const surveyQuestions = [
    { type: 'Image' as const, prompt: 'Your knot?' },
    { type: 'Text' as const, subtype: 'ShortAnswer' as const, prompt: 'Its name?' },
  ]
  const { url } = await publishPost(ida, { type: 'survey', title: 'Knots', surveyQuestions })
  const page = await open('/join')
  await logIn(page, ida)
  const other = await page.context().newPage()
  const survey = `${baseUrl}/survey/${url}?returnTo=/home`
  for (const tab of [page, other]) await tab.goto(survey)
  const release = await uploadSlowly(page, button(page, 'Upload New Image'))
  await other.getByRole('button', { name: 'Next' }).click()
  await other.getByRole('textbox').fill('A bowline')
  await button(page, 'Close').first().click()
  await page.waitForURL('**/home')
  release()
  await other.locator('.survey-photo').waitFor({ state: 'attached' })
  await page.goto(survey)
  await page.locator('.survey-photo').waitFor()
  await button(page, 'Next').click()
  await expect.poll(() => page.getByRole('textbox').inputValue()).toBe('A bowline')
})

browserTest('the question after a long one is on the screen', async ({ openAs }) => {
  const ida = await signUp('Ida Berg')
  const answers = Array.from({ length: 12 }, (_, index) => `Knot ${index + 1}`)
  const surveyQuestions = [
    { type: 'MultipleChoice' as const, prompt: 'Your first knot?', answers },
    { type: 'MultipleChoice' as const, prompt: 'Your best knot?', answers },
    { type: 'Text' as const, subtype: 'ShortAnswer' as const, prompt: 'Who taught you?' },
  ]
  const { url } = await publishPost(ida, { type: 'survey', title: 'Knots', surveyQuestions })
  const page = await openAs(ida, `/survey/${url}`, PHONE)
  for (const next of ['Your best knot?', 'Who taught you?']) {
    await page.locator('.carousel > :not([inert])').getByRole('button', { name: 'Knot 12' }).click()
    await button(page, 'Next').click()
    const question = page.getByText(next)
    const isOnScreen = () =>
      question.evaluate((element) => document.elementFromPoint(innerWidth / 2, element.getBoundingClientRect().y + 5) === element)
    await expect.poll(isOnScreen).toBe(true)
  }
})
