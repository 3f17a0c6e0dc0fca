import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { describe, expect, it } from 'vitest'
import { getThreadAppearance, getThreadHeader } from './threadAppearance'
import { getThreadPreview } from './threadPreview'

const person = (_id: string, full_name: string) => ({
  __typename: 'UserParticipant',
  user: { __typename: 'User', _id, profile: { full_name, picture: `/${_id}.jpg` } },
})
const anna = person('anna', 'Anna Meyer')
const noor = person('noor', 'Noor Bakker')
const kofi = person('kofi', 'Kofi Amoah')

const thread = (values: object) => ({ participants: [anna, noor], ...values }) as unknown as MessageThreadFragment
const choir = { _id: 'g', profile: { full_name: 'Night Choir', picture: '/choir.jpg' } }

it.each([
  ['two people', 'Noor Bakker /noor.jpg', 'Noor Bakker /noor.jpg', {}],
  ['two people who have given it a name', 'Boats /b.jpg', 'Noor Bakker /noor.jpg', { displayName: 'Boats', displayIcon: '/b.jpg' }],
  ['several people', 'Boats undefined', 'Boats undefined 3', { participants: [anna, noor, kofi], displayName: 'Boats' }],
  [
    'a group',
    'Night Choir /choir.jpg',
    'Night Choir /choir.jpg 3',
    { participants: [anna, noor, kofi], displayName: 'Night Choir', group: choir },
  ],
  ['a group of two', 'Noor Bakker /choir.jpg', 'Night Choir /choir.jpg', { displayName: null, group: choir }],
])('a conversation of %s is shown as "%s" in the list and as "%s" above its messages', (_title, inList, above, values) => {
  const { name, picture } = getThreadAppearance(thread(values), 'anna')
  const header = getThreadHeader(thread(values), 'anna')
  expect(`${name} ${picture}`).toBe(inList)
  expect(`${header.name} ${header.picture} ${header.memberCount ?? ''}`.trim()).toBe(above)
})

describe('the preview in the inbox', () => {
  const texts = { newConversation: 'New', attachment: 'Attachment', nobody: 'Somebody', own: (text: string) => `You: ${text}` }
  const messageBy = (author: string | null, text: string) => ({
    messages: { messages: [{ author: author && { _id: author, profile: { first_name: author } }, text }] },
  })
  const three = { participants: [anna, noor, kofi] }

  it.each([
    ['a new conversation', 'New', { messages: { messages: [] } }],
    ['a message by the other person', 'Hello', messageBy('noor', 'Hello')],
    ['a message by the viewer', 'You: Hello', messageBy('anna', 'Hello')],
    ['a message in a conversation of several people', 'kofi: Hello', { ...three, ...messageBy('kofi', 'Hello') }],
    ['a message by a deleted account', 'Somebody: Hello', { ...three, ...messageBy(null, 'Hello') }],
    ['a picture without text', 'Attachment', messageBy('noor', '')],
    ['a text of 50 characters', 'a'.repeat(50), messageBy('noor', 'a'.repeat(50))],
    ['a text of 51 characters', `${'a'.repeat(50)}...`, messageBy('noor', 'a'.repeat(51))],
  ])('of %s is "%s"', (_title, expected, values) => {
    expect(getThreadPreview(thread(values), 'anna', (text) => text, texts)).toBe(expected)
  })
})
