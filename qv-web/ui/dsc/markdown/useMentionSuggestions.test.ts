import { expect, test, vi } from 'vitest'
import { filterParticipants } from './useMentionSuggestions'

vi.mock('qv-core/graphql/user/generated/queries', () => ({}))

const people = ['Joanne', 'ANNA', 'Tom'].map((display) => ({ id: display, key: display, display }))

test.each([
  ['ann', ['Joanne', 'ANNA']],
  [' (.*) ', ['Joanne', 'ANNA', 'Tom']],
  ['x', []],
])('typing "%s" to mention a person suggests %j', (search, names) => {
  expect(filterParticipants(people, search).map(({ display }) => display)).toEqual(names)
})
