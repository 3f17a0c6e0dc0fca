import { CreateRainbowRoad, UpdateRainbowRoad } from 'qv-core/graphql/card/generated/mutations'
import { RainbowRoadByUrl } from 'qv-core/graphql/card/generated/queries'
import { expect } from 'vitest'
import { browserTest, RUTH, sendQuery } from './browserTest'

const stop = (type: string, url: string, title: string) => ({ alias: { type, url, title } })
const FIRST = stop('story', 'why-things-fly', 'Why things fly')
const SECOND = stop('survey', 'what-is-wind', 'What is wind?')
const THIRD = stop('course', 'two-knots', 'Two knots that hold')
const NEW = stop('story', 'letting-go', 'Letting go')

browserTest('changes that two people make to a road at the same time are both kept', async ({ openAs }) => {
  const { createRainbowRoad } = await sendQuery(RUTH, CreateRainbowRoad, { input: { title: 'Rope and wind' } })
  const { _id: cardID, url } = createRainbowRoad!
  const change = (input: object) => sendQuery(RUTH, UpdateRainbowRoad, { input: { cardID, ...input } })
  await change({ nodes: [THIRD, SECOND, FIRST], rainbowRoadSettings: { header: { color: '#000', image: null }, body: { color: '#000' } } })

  const page = await openAs(RUTH, `/r/${url}`)
  await page.getByRole('button', { name: 'Settings' }).click()
  const form = page.locator('.paged-form')
  await form.getByLabel('Title').fill('Rope, wind and water')
  await form.getByLabel('Title').press('Enter')
  await expect.poll(() => form.locator('.carousel').evaluate((pages) => pages.scrollLeft)).toBeGreaterThan(0)
  await change({ nodes: [NEW, THIRD, SECOND, FIRST], rainbowRoadSettings: { header: { color: 'var(--color-qv-primary)' } } })
  await form.getByRole('button', { name: 'Save' }).click()
  await page.getByRole('heading', { name: 'Rope, wind and water' }).waitFor()

  await page.getByRole('button', { name: 'Stops on the road' }).click()
  await change({ nodes: [THIRD, SECOND, FIRST, NEW] })
  await page.getByRole('button', { name: /^Move What is wind/ }).press('ArrowUp')
  await expect.poll(() => page.locator('.rainbow-road-sidebar strong').allInnerTexts()).toEqual(titles(SECOND, THIRD, FIRST, NEW))

  const { cardByUrl: road } = await sendQuery(RUTH, RainbowRoadByUrl, { url: url! })
  expect(road!.rainbowRoadSettings).toMatchObject({ header: { color: 'var(--color-qv-primary)' }, body: { color: '#000' } })
  expect(road!.nodes!.map(({ alias }) => alias!.url)).toEqual([SECOND, THIRD, FIRST, NEW].map(({ alias }) => alias.url))
})

const titles = (...stops: (typeof FIRST)[]) => stops.map(({ alias }) => alias.title)
