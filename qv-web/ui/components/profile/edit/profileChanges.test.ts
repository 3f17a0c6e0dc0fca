import { expect, test } from 'vitest'
import { type ProfileChanges, toProfileUpdate } from './profileChanges'

const before: ProfileChanges = { short_bio: 'Bakes', website: null, organization: { _id: 'bakery', name: 'Bakery' } }
const location = { formatted_address: 'Mill Lane 1', location: { latitude: 1, longitude: 2 }, country: 'GB' }

test.each<[string, ProfileChanges, object]>([
  ['nothing', {}, {}],
  ['one text and retyping another one unchanged', { short_bio: 'Bakes', website: 'bread.example' }, { website: 'bread.example' }],
  ['the organization', { organization: { _id: 'mill', name: 'Mill' } }, { organization: 'mill' }],
  ['the organization to none', { organization: null }, { organization: null }],
  ['the location', { location, country: 'GB' }, { location, country: 'GB' }],
])('after changing %s, only what differs is sent', (_, changes, update) => {
  expect(toProfileUpdate(changes, before)).toEqual(update)
})
