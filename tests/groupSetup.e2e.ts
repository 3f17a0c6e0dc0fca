import { UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { AddUserToGroup, CreateGroup, UpdateGroup } from 'qv-core/graphql/user/generated/mutations'
import { CurrentUserSimple, GroupMembership, GroupToEdit } from 'qv-core/graphql/user/generated/queries'
import { GetWorkflowState } from 'qv-core/graphql/workflow/generated/queries'
import { expect } from 'vitest'
import {
  baseUrl,
  browserTest,
  button,
  errorMessage,
  holdRequests,
  PHONE,
  press,
  RUTH,
  sendQuery,
  signUp,
  waitForMessage,
  waitForResult,
} from './browserTest'

const CHECKLIST = { subjectType: 'GROUP', workflowId: 'grow-group' } as const

browserTest('a group is created from a template, and a person invited by email joins it', async ({ open, openAs }) => {
  const page = await openAs(RUTH, '/dashboard', PHONE)
  await press(page, 'Create')
  await page.getByRole('button', { name: 'Create Subgroup' }).click()
  await page.getByRole('textbox', { name: 'Name' }).fill('Boat Builders')
  await press(page, 'Use Club')

  await page.getByPlaceholder('Club Description (required)').fill('We build boats from what the river brings.')
  await page.reload()
  const code = page.getByPlaceholder('Club Code')
  await code.fill('harbour')
  await page.getByText('This code is taken').waitFor()
  await code.fill(`b${process.pid}`)
  await press(page, 'Next')
  await press(page, 'Private')
  await press(page, 'Next')

  await page.getByRole('region', { name: 'Dates' }).getByRole('switch').click()
  const goodMoments = page.getByRole('region', { name: 'Good moments' })
  await press(goodMoments, 'Settings')
  await page.getByLabel('What should people write here?').fill('What went well?')
  await button(page, 'Save').last().click()
  await expect.poll(() => goodMoments.getByRole('textbox').inputValue()).toBe('What went well?')
  await press(page, 'New Good moments')
  await page.locator('.template-section-posts .postbox').click()
  await page.locator('.new-post-editor [contenteditable=true]').fill('The first plank is cut!')
  await page.getByRole('button', { name: 'Post', exact: true }).last().click()
  await page.locator('.content-card-container').getByText('The first plank is cut!').waitFor()
  await press(page, 'Back')
  // Without a survey to answer, there is no step for it.
  const showTexts = await holdRequests(page, '**/graphql', 'templatesOnly')
  await Promise.all([page.waitForRequest((request) => request.postData()?.includes('templatesOnly') ?? false), press(page, 'Next')])
  expect(await page.getByText('No group info to fill out').count()).toBe(0)
  showTexts()
  const description = page.getByLabel('What we do')
  await description.fill('We build boats.')
  await Promise.all([waitForResult(page, '"UpdateCard"'), description.blur()])
  // Its text isn't saved again at the end, which would fail.
  await sendQuery(RUTH, UpdateCard, { cardID: await description.getAttribute('id'), deleteCard: true })
  const evening = page.getByLabel('Your first evening')
  for (const text of ['Mill Lane 5', '']) {
    await evening.fill(text)
    await Promise.all([waitForResult(page, `"body":"${text}"`), evening.blur()])
  }
  await evening.fill('Bring gloves.')
  await page.route('**/graphql', (route) => (route.request().postData()?.includes('UpdateCard') ? route.abort() : route.fallback()))
  await press(page, 'Finish')
  await errorMessage(page).waitFor()
  await page.unroute('**/graphql')
  // Pressing Enter, because another click this soon would count as a double click.
  await button(page, 'Finish').press('Enter')
  await page.getByRole('heading', { name: 'Boat Builders' }).first().waitFor()

  const groupId = page.url().split('/').at(-1)!
  const { getWorkflowState } = await sendQuery(RUTH, GetWorkflowState, { ...CHECKLIST, subjectId: groupId })
  const isDone = (getWorkflowState!.state as { complete: boolean }[]).map(({ complete }) => complete)
  expect(isDone).toEqual([true, true, true, true, false, false, true, false])

  const email = `finn-${process.pid}@example.org`
  await page.goto(`${baseUrl}/g/${groupId}/members`)
  await page.getByPlaceholder('Search, or type email addresses').fill(email)
  await press(page, `Invite ${email}`)
  await page.getByRole('alert').getByRole('button', { name: 'Invite' }).click()
  await page.getByText('Email invites sent successfully!').waitFor()

  const newcomer = await open((await waitForMessage(email, /https?:\/\/[^\s"<]+\/signup[^\s"<]+/)).replace(baseUrl, ''), PHONE)
  await expect.poll(() => newcomer.getByLabel('Email', { exact: true }).inputValue()).toBe(email)
  for (const label of ['Password', 'Repeat password']) await newcomer.getByLabel(label, { exact: true }).fill(RUTH.password)
  await press(newcomer, 'Next')
  for (const label of ['First name', 'Last name', 'About you']) await newcomer.getByLabel(label, { exact: true }).fill('Finn')
  for (let page = 0; page < 3; page++) await press(newcomer, 'Next')
  for (const box of await newcomer.getByRole('checkbox').all()) await box.click()
  await press(newcomer, 'Sign up')
  await newcomer.getByRole('heading', { name: 'Boat Builders' }).first().waitFor()
  const { groupById } = await sendQuery(RUTH, GroupMembership, { _id: groupId })
  expect(groupById?.members?.results?.map(({ profile }) => profile?.full_name)).toEqual(['Finn Finn'])
})

browserTest('changes that two admins make to a group at the same time are both kept', async ({ openAs }) => {
  const { createGroup } = await sendQuery(RUTH, CreateGroup, { input: { name: 'Night Choir', summary: 'Tuesdays at nine.' } })
  const groupId = createGroup!._id
  const member = await signUp('Ada Lund')
  const userId = (await sendQuery(member, CurrentUserSimple, {})).currentUser!._id
  await sendQuery(RUTH, AddUserToGroup, { groupId, userId })
  await sendQuery(member, AddUserToGroup, { groupId, userId })

  const page = await openAs(RUTH, `/g/${groupId}/settings`)
  await page.getByText('Everything is saved').waitFor()
  const name = page.getByRole('textbox', { name: 'Group name' })
  await name.fill('Owl')
  await page.getByText('Please enter a value with at least 4 characters').waitFor()
  expect(await page.getByRole('button', { name: 'Save', exact: true }).isDisabled()).toBe(true)
  await name.fill('Owl Choir')
  await press(page, 'Public')
  await sendQuery(RUTH, UpdateGroup, {
    input: { _id: groupId, summary: 'Wednesdays at nine.', settings: { canMembersSuggestEdits: true } },
  })

  await press(page, 'Close')
  await page.getByText('You have unsaved changes.').waitFor()
  await press(page, 'Keep writing')
  await page.route('**/graphql', (route) => route.abort())
  await press(page, 'Save & Publish')
  await errorMessage(page).waitFor()
  await page.unroute('**/graphql')
  const release = await holdRequests(page, '**/graphql', 'UpdateGroup')
  await press(page, 'Save & Publish')
  // The form closes after saving, so nothing can be typed meanwhile.
  await page.locator('[role=tabpanel][inert]').waitFor()
  release()
  await page.getByRole('heading', { name: 'Owl Choir' }).first().waitFor()

  const { groupById } = await sendQuery(RUTH, GroupToEdit, { _id: groupId })
  expect(groupById).toMatchObject({
    profile: { full_name: 'Owl Choir', short_bio: 'Wednesdays at nine.' },
    settings: { protectionLevel: 'public', canMembersSuggestEdits: true },
  })

  // Administrators who don't choose a join code themselves get one that is hard to guess.
  await page.goto(`${baseUrl}/g/${groupId}/settings`)
  await press(page, 'Set Code')
  await press(page, 'Save')
  const storedCode = async () => (await sendQuery(RUTH, GroupToEdit, { _id: groupId })).groupById?.settings?.shortCode
  await expect.poll(storedCode).toMatch(/^[A-Z\d]{10}$/)

  const inside = await openAs(member, `/g/${groupId}/settings`)
  await inside.getByRole('heading', { name: 'Owl Choir' }).first().waitFor()
  expect(await inside.getByText('Edit Group').count()).toBe(0)
})
