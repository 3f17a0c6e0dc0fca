import { UpdateCard, UpdateRainbowRoad } from 'qv-core/graphql/card/generated/mutations'
import type { AliasItemInput } from 'qv-core/graphql/generated/schemaTypes'
import { AddGroupToUser, UpdateGroup } from 'qv-core/graphql/user/generated/mutations'
import { GroupByShortCode } from 'qv-core/graphql/user/generated/queries'
import { expect, test } from 'vitest'
import { addCard } from '../card/tree'
import { productsOf } from '../commerce/product'
import { cards, groups, users } from '../store/records'
import { ask } from '../testing/api'
import { addPosts, openTestGroup } from '../testing/testGroup'

const save = (user: string, before: object, input: object, seen?: string[]) => {
  const _id = groups.first({ username: 'hikers' })!._id
  return ask(user, UpdateGroup, { input: { _id, ...input }, before: { _id, ...before }, seen })
}

test('entries that two people add to the same lists are all kept', async () => {
  const { group } = openTestGroup()
  const adds = (name: string) => ({
    eventOverviewDetails: { sponsorSettings: { tiers: [{ _id: 'gold', name: 'Gold', sponsors: [{ _id: name, name }] }] } },
    timeAndPlaceSettings: [{ _id: name, title: name }],
    products: [{ name, price: 500 }],
    settings: { subscriptions: [name] },
  })
  const nothing = { eventOverviewDetails: {}, timeAndPlaceSettings: [], products: [], settings: { subscriptions: [] } }
  await save('anna', nothing, adds('Oars'))
  await save('sue', nothing, adds('Sails'))
  // A retry, because the response was lost.
  await save('sue', nothing, adds('Sails'))
  const { timeAndPlaceSettings, eventOverviewDetails, settings } = groups.get(group._id)!
  expect(timeAndPlaceSettings!.map(({ title }) => title)).toEqual(['Oars', 'Sails'])
  expect(eventOverviewDetails!.sponsorSettings!.tiers).toMatchObject([{ name: 'Gold', sponsors: [{ name: 'Oars' }, { name: 'Sails' }] }])
  expect(settings.subscriptions).toEqual(['Oars', 'Sails'])
  expect(productsOf(group).map(({ name }) => name)).toEqual(['Oars', 'Sails'])

  const [first, second] = productsOf(group).map(({ _id: productId, name, price }) => ({ productId, name, price }))
  await save('anna', { products: [first] }, { products: [] })
  expect(productsOf(group).map(({ name }) => name)).toEqual(['Sails'])
  await save('anna', { products: [first, second] }, { products: [first, { ...second, price: 700 }] })
  expect(productsOf(group).map(({ price }) => price)).toEqual([700])
})

test('stops and levels that two people add to a quest or a course are all kept', async () => {
  const { chapter } = openTestGroup()
  const road = addCard({ type: 'rainbow_road', title: 'Ropes', nodes: [{ alias: { url: 'knots', type: 'course' } }] }, chapter)
  const nodes = (...urls: string[]) => ({ nodes: urls.map((url) => ({ alias: { url, type: 'course' } })) })
  for (const [user, url] of [
    ['anna', 'wind'],
    ['sue', 'tides'],
  ] as const)
    await ask(user, UpdateRainbowRoad, { input: { cardID: road._id, ...nodes(url, 'knots') }, before: nodes('knots') })
  expect(cards.get(road._id)!.nodes!.map(({ alias }) => (alias as AliasItemInput).url)).toEqual(['wind', 'tides', 'knots'])

  const course = addCard({ type: 'course', title: 'Knots' }, chapter)
  const levels = (...titles: string[]) => ({ courseItems: { levels: titles.map((title) => ({ title })) } })
  for (const [user, title] of [
    ['anna', 'Bowline'],
    ['sue', 'Hitch'],
  ] as const)
    await ask(user, UpdateCard, { cardID: course._id, ...levels(title), before: levels() })
  expect(cards.get(course._id)!.courseItems!.levels!.map(({ title }) => title)).toEqual(['Bowline', 'Hitch'])
})

test('pictures that two people add to a post or remove from it are merged, and a single one is only stored as its thumbnail', async () => {
  const { chapter } = openTestGroup()
  const toInput = (names: string) => {
    const urls = Array.from(names, (name) => `/images/${name}`)
    return { mediaThumb: urls[0], aliases: urls.length > 1 ? urls.map((url) => ({ url, type: 'alias_image' })) : [] }
  }
  async function edit(names: string, edits: string[], before: object = toInput(names)) {
    const { mediaThumb, aliases } = toInput(names)
    const { _id } = addCard({ type: 'image', media: { thumb: mediaThumb }, aliases }, chapter)
    for (const each of edits) await ask('anna', UpdateCard, { cardID: _id, ...toInput(each), before })
    const stored = cards.get(_id)!
    return [stored.media!.thumb, ...stored.aliases!.map(({ url }) => url)].join(' ').replaceAll('/images/', '')
  }
  expect(await edit('A', ['AB', 'D'])).toBe('B B D')
  expect(await edit('A', ['D', 'AC'])).toBe('D D C')
  expect(await edit('AB', ['B', 'ABC'])).toBe('B B C')
  expect(await edit('AB', ['ABC', 'B'])).toBe('B B C')
  expect(await edit('A', ['D', 'A'])).toBe('D')
  await expect(edit('AB', ['B', 'A'])).rejects.toThrow('Please choose another one.')
  // An older client, which doesn't send the previous thumbnail.
  expect(await edit('A', ['D'], { aliases: [] })).toBe('D')
})

test("answering another signup question keeps the earlier answers, and answered questions aren't asked again", async () => {
  const questions = ['diet', 'pace'].map((id, index) => ({ id, index, type: 'shortanswer' as const, prompt: id, required: true }))
  const { group } = openTestGroup({ protectionLevel: 'public', shortCode: 'HIKE', customSignupFields: questions })
  const openQuestions = async () => {
    const { groupByShortCode } = await ask('cleo', GroupByShortCode, { shortCode: 'HIKE' })
    return groupByShortCode!.relevantSignupFields!.flatMap(({ signupFields }) => signupFields!.map(({ id }) => id))
  }
  const answerTo = (id: string, text: string) => ({ parentUrl: group._id, manager: 'group' as const, values: [{ id, values: [text] }] })
  await ask('cleo', AddGroupToUser, { shortCode: 'HIKE', customFields: [answerTo('diet', 'Soup')] })
  expect(await openQuestions()).toEqual(['pace'])
  await ask('cleo', AddGroupToUser, { shortCode: 'HIKE', customFields: [answerTo('pace', 'Slow')] })
  expect(await openQuestions()).toEqual([])
  expect(users.get('cleo')!.profile.customFields![0]!.values!.map(({ id }) => id)).toEqual(['diet', 'pace'])
})

test('edits of different paragraphs are merged, and a conflict is only reported where both changed the same one', async () => {
  const [post] = addPosts(openTestGroup().chapter, 'boats')
  const text = (...paragraphs: string[]) => paragraphs.join('\n\n')
  const write = (user: string, before: string, body: string, seen?: string[]) =>
    ask(user, UpdateCard, { cardID: post._id, body, before: { body: before }, seen })
  const body = () => cards.get(post._id)!.body
  const original = text('Oars.', 'Sails.')
  cards.update(post._id, { body: original })

  await write('anna', original, text('Two oars.', 'Sails.'))
  await write('sue', original, text('Oars.', 'Sails.', 'Ropes.'))
  expect(body()).toBe(text('Two oars.', 'Sails.', 'Ropes.'))
  const both = text('Three oars.', 'Red sails.')
  await expect(write('sue', original, both)).rejects.toThrow('You have changed this text in the meantime.')
  await write('sue', original, both, ['Three oars.'])
  expect(body()).toBe(text('Two oars.', 'Red sails.', 'Ropes.'))
  await write('sue', original, both, ['Two oars.'])
  expect(body()).toBe(text('Three oars.', 'Red sails.', 'Ropes.'))
})

test('a text that somebody else has changed can only be replaced after seeing their version', async () => {
  const { group } = openTestGroup()
  const summary = () => groups.get(group._id)!.profile.short_bio
  await save('anna', { summary: '' }, { summary: 'We walk on Sundays.' })
  const refused = save('sue', { summary: '' }, { summary: 'We walk far.', settings: { groupChatroom: true } })
  await expect(refused).rejects.toThrow('anna has changed this text in the meantime.')
  expect([summary(), groups.get(group._id)!.settings.groupChatroom]).toEqual(['We walk on Sundays.', undefined])
  await save('sue', { summary: '' }, { summary: 'We walk far.' }, ['We walk on Sundays.'])
  expect(summary()).toBe('We walk far.')
  await expect(save('anna', { summary: 'We walk on Sundays.' }, { summary: 'We run.' })).rejects.toThrow('sue has')
})
