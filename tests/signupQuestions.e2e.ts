import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { AddUserToGroup, CreateGroup, CreateProduct, CreateStripeConnectedAccount } from 'qv-core/graphql/user/generated/mutations'
import { GetUserCustomFields, GroupToEdit } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import { baseUrl, browserTest, createGroup, idOf, logIn, PHONE, press, RUTH, sendQuery, signUp } from './browserTest'

const question = (page: Page, prompt: string) => page.getByRole('listitem', { name: prompt, exact: true })

async function addQuestion(page: Page, type: string, prompt: string) {
  await press(page, 'Add a Question')
  const added = page.getByRole('listitem', { name: 'New question' })
  await added.getByRole('combobox', { name: 'Answer Type' }).selectOption(type)
  await added.getByRole('textbox').first().fill(prompt)
  await question(page, prompt).getByText('Show on signup').click()
}

async function openQuestions(page: Page, groupId: string) {
  await page.goto(`${baseUrl}/g/${groupId}/settings`)
  // Opening the group's settings creates the card for its form.
  const formUrl = async () => (await sendQuery(RUTH, GroupToEdit, { _id: groupId })).groupById?.settings?.formSpec?.url
  await expect.poll(formUrl).toBe(`group-formspec-${groupId}`)
  await page.getByRole('tab', { name: 'Signup Forms' }).click()
}

async function save(page: Page) {
  await press(page, 'Save')
  await page.getByRole('tab', { name: 'Signup Forms' }).waitFor({ state: 'hidden' })
}

browserTest("new members answer a group's questions, and their answers are kept when the questions change", async ({ open }) => {
  const shortCode = `ORCH${process.pid}`
  const group = await createGroup('Orchard', { shortCode, protectionLevel: 'public' })
  const groupId = group._id
  const storedSettings = async () => (await sendQuery(RUTH, GroupToEdit, { _id: groupId })).groupById!.settings!
  const page = await open('/join')
  await logIn(page, RUTH)
  await openQuestions(page, groupId)

  await addQuestion(page, 'Open Paragraph', 'What grows at home?')
  // After a reload, the unsaved question is there again.
  await openQuestions(page, groupId)
  await addQuestion(page, 'Dropdown', 'Which fruit?')
  for (const option of ['Apples; red', 'Pears', '']) {
    await question(page, 'Which fruit?').getByRole('button', { name: 'Add Option' }).click()
    // The new option has the focus.
    await page.keyboard.type(option)
  }
  await addQuestion(page, 'Consent Box', 'I climb at my own risk')
  await question(page, 'I climb at my own risk').getByText('Required').click()
  await question(page, 'I climb at my own risk').getByPlaceholder('Enter URL...').fill(`${baseUrl}/login`)
  await page.getByRole('button', { name: 'Move Which fruit?' }).press('ArrowUp')
  await save(page)

  const { customSignupFields, formSpec } = await storedSettings()
  expect(customSignupFields?.map(({ index, prompt }) => [index, prompt])).toEqual([
    [0, 'Which fruit?'],
    [1, 'What grows at home?'],
    [2, 'I climb at my own risk'],
  ])
  expect(formSpec?.formSpecificationSettings?.form?.fields?.map(({ id }) => id)).toEqual(customSignupFields?.map(({ id }) => id))

  const newcomer = await open(`/signup-group/${shortCode}`, PHONE)
  await press(newcomer, 'Sign up with your email')
  await newcomer.getByLabel('Email', { exact: true }).fill(`orla-${process.pid}@example.org`)
  for (const label of ['Password', 'Repeat password']) await newcomer.getByLabel(label, { exact: true }).fill(RUTH.password)
  await press(newcomer, 'Next')
  for (const label of ['First name', 'Last name', 'About you']) await newcomer.getByLabel(label, { exact: true }).fill('Orla')
  await press(newcomer, 'Next')
  await press(newcomer, 'Skip')
  await newcomer.getByLabel('What grows at home?').fill('=1+1\n"Plums"; quinces')
  await newcomer.getByLabel('Which fruit?').click()
  await expect.poll(() => newcomer.locator('.choice-list li').allTextContents()).toEqual(['Apples; red', 'Pears'])
  await press(newcomer, 'Apples; red')
  await press(newcomer, 'Done')
  await press(newcomer, 'Next')
  await newcomer.getByText('Missing required field').waitFor()
  // The linked page opens in a new window, so that nothing is lost here.
  const [linkedPage] = await Promise.all([newcomer.waitForEvent('popup'), newcomer.getByText('I climb at my own risk').click()])
  await linkedPage.close()
  await newcomer.getByRole('checkbox').click()
  await press(newcomer, 'Next')
  await press(newcomer, 'Next')
  // Clicking the label ticks the checkbox too.
  for (const label of await newcomer.locator('.signup-consent label').all()) await label.click({ position: { x: 4, y: 8 } })
  await press(newcomer, 'Sign up')
  await newcomer.waitForURL(`${baseUrl}/g/${groupId}`)

  await openQuestions(page, groupId)
  await question(page, 'What grows at home?').getByRole('textbox').first().fill('What grows where you live?')
  await question(page, 'Which fruit?').getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('alert').getByRole('button', { name: 'Delete' }).click()
  await addQuestion(page, 'Open Text', 'When can you come?')
  await save(page)

  await openQuestions(page, groupId)
  await press(page, 'Generate CSV of Responses')
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('link', { name: 'Download CSV of Responses' }).click(),
  ])
  expect(download.suggestedFilename()).toBe('Orchard-customFields.csv')
  const rows = await readFile(await download.path(), 'utf8')
  expect(rows).toContain('"What grows where you live?","I climb at my own risk","When can you come?"')
  expect(rows).toContain(`"'=1+1\n""Plums""; quinces","accept",""`)
})

browserTest('answers are saved if the person has already asked to join, or has to buy a membership first', async ({ openAs }) => {
  const ada = await signUp('Ada Lund')
  const userId = await idOf(ada)
  const customSignupFields = [{ id: 'why', index: 0, type: 'shortanswer' as const, prompt: 'Why?', required: true }]
  const create = async (name: string, subtype: 'event' | 'general', settings: object) => {
    const input = { name, subtype, settings: { shortCode: `${name}${process.pid}`, customSignupFields, ...settings } }
    return (await sendQuery(RUTH, CreateGroup, { input })).createGroup!._id
  }
  const requested = await create('REGATTA', 'event', { protectionLevel: 'private', approvalRequired: true })
  await sendQuery(ada, AddUserToGroup, { groupId: requested, userId })
  const sold = await create('SAUNA', 'general', { protectionLevel: 'public' })
  const account = { groupId: sold, email: RUTH.email, country: 'US' }
  const { onboardGroupConnectedAccount } = await sendQuery(RUTH, CreateStripeConnectedAccount, { input: account })
  await fetch(`${onboardGroupConnectedAccount!.url}?complete`, { method: 'POST', redirect: 'manual' })
  await sendQuery(RUTH, CreateProduct, { input: { name: 'A year', price: 2500, type: 'GROUP_MEMBERSHIP', fulfillment: { groupId: sold } } })

  const page = await openAs(ada)
  page.on('dialog', (dialog) => dialog.accept())
  for (const [name, groupId, action] of [
    ['REGATTA', requested, 'Ask to join'],
    ['SAUNA', sold, 'Join this group'],
  ]) {
    await page.goto(`${baseUrl}/signup-group/${name}${process.pid}`)
    await page.getByLabel('Why? *').fill(`For the ${name}`)
    await press(page, 'Next')
    // The platform's questions, which nobody has to answer.
    await press(page, 'Skip')
    await press(page, action!)
    await page.waitForURL(`${baseUrl}/g/${groupId}`)
  }
  const { user } = await sendQuery(ada, GetUserCustomFields, { _id: userId })
  const answers = user!.profile!.customFields!.flatMap((set) => set!.values!.flatMap((answer) => answer!.values))
  expect(answers).toEqual(['For the REGATTA', 'For the SAUNA'])
})

browserTest('members who take back their location while joining a group see that it is still on their profile', async ({ openAs }) => {
  const shortCode = `MILL${process.pid}`
  const customSignupFields = [{ id: 'home', index: 0, type: 'profile_location' as const, prompt: 'Where do you live?' }]
  await createGroup('Millers', { shortCode, protectionLevel: 'public', customSignupFields })
  const page = await openAs(await signUp('Ida Moor'), `/signup-group/${shortCode}`, PHONE)
  await press(page, 'Choose your location')
  await page.getByPlaceholder('Enter your location').fill('Mill Lane 5')
  await press(page, 'Use “Mill Lane 5”')
  await press(page, 'Stop sharing location')
  await page.getByText('On your profile: Mill Lane 5').waitFor()
})
