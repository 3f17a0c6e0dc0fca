import { expect, test } from 'vitest'
import { type ProfileChanges, toProfileUpdate } from './profileChanges'

const before: ProfileChanges = { short_bio: 'Bakes', website: null, organization: { _id: 'bakery', name: 'Bakery' } }
const location = { formatted_address: 'Mill Lane 1', location: { latitude: 1, longitude: 2 }, country: 'GB' }

test.each<[string, ProfileChanges, object]>([
  ['nothing edited', {}, {}],
  ['a text typed back to what it was', { short_bio: 'Bakes', website: 'bread.example' }, { website: 'bread.example' }],
  ['another organization', { organization: { _id: 'mill', name: 'Mill' } }, { organization: 'mill' }],
  ['no organization any more', { organization: null }, { organization: null }],
  ['a place', { location, country: 'GB' }, { location, country: 'GB' }],
])('sends what differs after %s', (_, changes, update) => {
  expect(toProfileUpdate(changes, before)).toEqual(update)
})
