import { expect, test } from 'vitest'
import { findPictures } from './images'
import { suggestions } from './places'

const names = (query: string) => suggestions(query).map(({ description }) => description)

test.each([
  ['amst', ['Amsterdam, Netherlands']],
  ['zurich, switz', ['Zurich, Switzerland']],
  ['malmo', ['Malmö, Sweden']],
  ['portland or', ['Portland, OR, United States']],
  ['york', ['York, United Kingdom', 'New York, NY, United States']],
  ['', []],
  ['xyzzy', []],
])('typing "%s" in the search for places suggests %j', (query, places) => expect(names(query)).toEqual(places))

test('the picture search finds pictures by their subjects, and returns all of them if nothing is typed', () => {
  expect(findPictures('bird')).toEqual(['/images/scenes/kingfisher.jpg'])
  expect(findPictures('Night trees')).toEqual(['/images/defaults/cover_images/CoverPhoto-19.jpg'])
  expect(findPictures('xyzzy')).toEqual([])
  expect(findPictures('')).toHaveLength(50)
})
