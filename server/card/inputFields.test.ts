import { type GraphQLInputObjectType, type GraphQLInputType, getNullableType, isEnumType, isInputObjectType, isListType } from 'graphql'
import { expect, test } from 'vitest'
import { buildApiSchema } from '../api/schema'
import { cards } from '../store/records'
import { ask } from '../testing/api'
import { addPosts, openTestGroup } from '../testing/testGroup'
import { EDIT_PERMISSIONS } from './inputFields'

const schema = buildApiSchema()

/** A valid value for this type. No card has this value yet, so storing it always changes the card. */
function valueFor(type: GraphQLInputType): unknown {
  const inner = getNullableType(type)
  if (isListType(inner)) return [valueFor(inner.ofType)]
  if (isEnumType(inner)) return inner.getValues().at(-1)!.name
  if (isInputObjectType(inner))
    return Object.fromEntries(Object.values(inner.getFields()).map((field) => [field.name, valueFor(field.type)]))
  const plain: Record<string, unknown> = { Boolean: true, Int: 7, Float: 7, Date: '2030-01-01T10:00:00.000Z' }
  return plain[inner.name] ?? '/images/a.png'
}

const INPUT = 'ContentCardUpdateInput'
const members = Object.values((schema.getType(INPUT) as GraphQLInputObjectType).getFields())
const namesOf = (...permissions: string[]) =>
  members.map(({ name }) => name).filter((name) => permissions.includes(EDIT_PERMISSIONS[name as keyof typeof EDIT_PERMISSIONS]))

/** The fields that change a post when this user sends them. */
async function storedFor(who: string, names: string[]): Promise<string[]> {
  const { chapter } = openTestGroup()
  const stored: string[] = []
  for (const { name, type } of members.filter((each) => names.includes(each.name))) {
    const [{ _id }] = addPosts(chapter, name, 'above it')
    const read = () => {
      const { date, ...card } = cards.get(_id)!
      return JSON.stringify([card, date?.hide_display])
    }
    cards.update(_id, { label: { text: 'New' } })
    const before = read()
    const input = { cardID: _id, [name]: valueFor(type) }
    await ask(who, `mutation ($input: ${INPUT}!) { updateCard(input: $input) { _id } }`, { input })
    if (read() !== before) stored.push(name)
  }
  return stored
}

test('each input field of a card is stored for users who may set it, and ignored for all others', async () => {
  const names = namesOf('writer', 'manager')
  expect(await storedFor('sue', names)).toEqual(names)
  expect(await storedFor('ben', names)).toEqual(namesOf('writer'))
})
