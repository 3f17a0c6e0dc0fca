import type { Page } from 'playwright-core'
import { AddUserToGroup, CreateGroup, UpdateUser } from 'qv-core/graphql/user/generated/mutations'
import { GetRecommendationsForUser } from 'qv-core/graphql/user/generated/queries'
import { expect } from 'vitest'
import { browserTest, errorMessage, idOf, press, RUTH, sendQuery, signUp } from './browserTest'

const CRAFT = 'What do you make?'

async function answer(page: Page, craft: string) {
  await page.getByRole('button', { name: /^Makers/ }).click()
  await page.getByLabel(CRAFT).click()
  await press(page, craft)
  await press(page, 'Done')
}

browserTest('survey answers determine which people and posts are recommended', async ({ openAs }) => {
  const { createGroup } = await sendQuery(RUTH, CreateGroup, {
    input: {
      name: 'Makers',
      settings: {
        protectionLevel: 'public',
        recommendations: true,
        customSignupFields: [{ id: 'craft', index: 0, type: 'dropdown', prompt: CRAFT, options: ['Boats', 'Bread'], weight: 1 }],
      },
    },
  })
  const groupId = createGroup!._id
  const [ada, ben] = [await signUp('Ada Lund'), await signUp('Ben Berg')]
  for (const person of [ada, ben]) await sendQuery(person, AddUserToGroup, { groupId, userId: await idOf(person) })
  const values = [{ id: 'craft', type: 'dropdown' as const, values: ['Boats'] }]
  await sendQuery(ben, UpdateUser, { _id: await idOf(ben), customFields: [{ parentUrl: groupId, manager: 'group', values }] })
  const reasons = async (type: 'USER' | 'CONTENT_CARD') => {
    const input = { types: [type], domains: [{ type: 'group' as const, id: groupId }] }
    const { recommendationsForUser } = await sendQuery(ada, GetRecommendationsForUser, { input })
    return recommendationsForUser?.recommendations?.recommendations?.flatMap(({ featureScores }) =>
      featureScores?.map(({ field }) => field?.id),
    )
  }

  const page = await openAs(ada, '/u')
  await press(page, 'Optimize')
  await answer(page, 'Boats')
  await page.route('**/graphql', (route) => route.abort())
  await press(page, 'Save')
  await errorMessage(page).waitFor()
  await page.unroute('**/graphql')
  await press(page, 'Save')
  await page.getByRole('heading', { name: 'Groups Surveys' }).waitFor()
  expect(await reasons('USER')).toContain('craft')

  const composer = await openAs(RUTH, `/g/${groupId}`)
  await composer.locator('.postbox').first().click()
  await composer.locator('.new-post-editor [contenteditable=true]').fill('A hull is looking for hands.')
  await press(composer, 'Post settings')
  await press(composer, 'Optimize for matching')
  await answer(composer, 'Boats')
  await press(composer, 'Save')
  await press(composer, 'Return to post')
  await press(composer, 'Post')
  await composer.locator('.content-card-container').getByText('A hull is looking for hands.').first().waitFor()
  expect(await reasons('CONTENT_CARD')).toContain('craft')
})
