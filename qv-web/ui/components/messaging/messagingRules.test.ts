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
  ['two people', {}, 'Noor Bakker /noor.jpg', 'Noor Bakker /noor.jpg'],
  ['two people who have given it a name', { displayName: 'Boats', displayIcon: '/b.jpg' }, 'Boats /b.jpg', 'Noor Bakker /noor.jpg'],
  ['several people', { participants: [anna, noor, kofi], displayName: 'Boats' }, 'Boats undefined', 'Boats undefined 3'],
  [
    'a group',
    { participants: [anna, noor, kofi], displayName: 'Night Choir', group: choir },
    'Night Choir /choir.jpg',
    'Night Choir /choir.jpg 3',
  ],
  ['a group of two', { displayName: null, group: choir }, 'Noor Bakker /choir.jpg', 'Night Choir /choir.jpg'],
])('the name and picture of a conversation of %s in the list and above its messages', (_title, values, inList, above) => {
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
    ['a new conversation', { messages: { messages: [] } }, 'New'],
    ['a message by the other person', messageBy('noor', 'Hello'), 'Hello'],
    ['a message by the viewer', messageBy('anna', 'Hello'), 'You: Hello'],
    ['a message in a conversation of several people', { ...three, ...messageBy('kofi', 'Hello') }, 'kofi: Hello'],
    ['a message by a deleted account', { ...three, ...messageBy(null, 'Hello') }, 'Somebody: Hello'],
    ['a picture without text', messageBy('noor', ''), 'Attachment'],
    ['a text of 50 characters', messageBy('noor', 'a'.repeat(50)), 'a'.repeat(50)],
    ['a text of 51 characters', messageBy('noor', 'a'.repeat(51)), `${'a'.repeat(50)}...`],
  ])('of %s', (_title, values, expected) => {
    expect(getThreadPreview(thread(values), 'anna', (text) => text, texts)).toBe(expected)
  })
})
