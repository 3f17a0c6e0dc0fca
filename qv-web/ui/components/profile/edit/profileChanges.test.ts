import { expect, test } from 'vitest'
import { type ProfileChanges, toProfileUpdate } from './profileChanges'

const before: ProfileChanges = { short_bio: 'Bakes', website: null, organization: { _id: 'bakery', name: 'Bakery' } }
const location = { formatted_address: 'Mill Lane 1', location: { latitude: 1, longitude: 2 }, country: 'GB' }

test.each<[string, object, ProfileChanges]>([
  ['nothing', {}, {}],
  ['one text and retyping another one unchanged', { website: 'bread.example' }, { short_bio: 'Bakes', website: 'bread.example' }],
  ['the organization', { organization: 'mill' }, { organization: { _id: 'mill', name: 'Mill' } }],
  ['the organization to none', { organization: null }, { organization: null }],
  ['the location', { location, country: 'GB' }, { location, country: 'GB' }],
])('after changing %s, the update of the profile is %j', (_, update, changes) => {
  expect(toProfileUpdate(changes, before)).toEqual(update)
})
