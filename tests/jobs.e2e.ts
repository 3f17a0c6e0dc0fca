import type { Page } from 'playwright-core'
import { browserTest, logIn, PHONE, RUTH, samplePerson } from './browserTest'

async function createTask(page: Page, title: string) {
  await page.getByLabel('Title').fill(title)
  await page.getByLabel('Description').fill('At two sharp')
  await page.getByLabel('How do you check').selectOption('DONE')
  await page.getByLabel('How often').selectOption('one-time')
  await page.locator('.position-form > footer button').click()
  await page.getByText('Tasks created').waitFor()
}

browserTest('a user applies for a job with a file, is accepted, and completes its task', async ({ open, openAs }) => {
  const noor = await openAs(samplePerson('Noor Haddad'), '/c/lock-keeper-for-sunday-mornings')
  await noor.getByRole('link', { name: 'River Commons' }).first().click()
  await noor.getByRole('button', { name: 'Create', exact: true }).click()
  await noor.getByText('Create Job Post').click()
  await noor.getByLabel('Title of Position').fill('Night baker')
  await noor.getByLabel('Employer Name').fill('Mill Bakery')
  await noor.getByLabel('Employer Website').fill('no link')
  // The error that appears now must not take the focus from the next field.
  await noor.keyboard.press('Tab')
  await noor.keyboard.type('Mill Lane 3')
  await noor.getByLabel('Employer Website').fill('www.example.org')
  await noor.getByLabel('Provide a short description').fill('You start at two.')
  await noor.getByLabel('Job Location Requirement').selectOption('In-person')
  const next = noor.getByRole('button', { name: 'Next Step' })
  await next.click()
  await next.click()
  await noor.getByLabel('Base Salary').fill('21 an hour')
  // The second click must not submit the form.
  await next.dblclick()
  await noor.getByText('Goals & Settings').waitFor()
  await noor.locator('.position-form [type=submit]').click()
  await noor.waitForURL('**/c/night-baker*')

  const priya = await open('/join', PHONE)
  await logIn(priya, samplePerson('Priya Nair'))
  await priya.goto(noor.url())
  await priya.getByRole('button', { name: 'Apply' }).click()
  await priya.getByLabel('Where are you located?').fill('Two doors away')
  await priya.getByLabel('Introduce yourself').fill('I am awake anyway.')
  const chooser = priya.waitForEvent('filechooser')
  await priya.getByText('Upload resume/CV').click()
  await (await chooser).setFiles({ name: 'cv.txt', mimeType: 'text/plain', buffer: Buffer.from('Bread') })
  await priya.getByText('Resume attached cv.txt').waitFor()
  await priya.getByRole('button', { name: 'Apply to this Posting' }).click()
  await priya.getByText('Your application has been sent.').waitFor()
  await priya.getByText('1 Job Applicant').waitFor()

  await noor.reload()
  const ruth = await openAs(RUTH, new URL(noor.url()).pathname)
  for (const page of [noor, ruth]) {
    await page.getByTitle('View full posting').click()
    await page.getByRole('button', { name: 'Create Task' }).click()
  }
  await createTask(ruth, 'Knead the dough')
  // Noor's form was opened before, and adds its task to the other one.
  await createTask(noor, 'Light the oven')
  await noor.getByTitle('View Applicants').click()
  await noor.getByRole('button', { name: 'Accept' }).click()
  await noor.getByText('1 / 1 Approved').waitFor()

  await priya.reload()
  await priya.getByTitle('View tasks').click()
  await priya.getByText('Knead the dough').waitFor()
  await priya.getByRole('button', { name: 'Mark Done' }).last().click()
  await priya.getByRole('button', { name: 'History' }).waitFor()

  // A participant who cancels frees the position, and may apply again.
  await priya.getByTitle('Your application status').click()
  await priya.getByRole('button', { name: 'Cancel Participation' }).click()
  await priya.getByRole('button', { name: 'Re-Apply' }).click()
  await priya.getByRole('button', { name: 'Cancel Participation' }).waitFor()
  await noor.reload()
  await noor.getByText('0 / 1 Approved').waitFor()
  await noor.getByTitle('View Applicants').click()
  await noor.getByRole('button', { name: 'Reject' }).click()
  await noor.getByRole('button', { name: 'Reset' }).click()
  await noor.getByRole('button', { name: 'Accept' }).waitFor()
})
