import { folded } from 'qv-core/rules/searchable'
import { HttpError, sendJson } from '../http/exchange'
import type { Handler } from '../http/handler'

import { type City, cities } from './cities'

// What a maps service answers, for the towns that we know. The client reads its names.

const SUGGESTED = 5

const countryName = new Intl.DisplayNames('en', { type: 'region' })

const addressOf = ({ name, state, country }: City) => [name, state, countryName.of(country)].filter(Boolean).join(', ')

const idOf = ({ name, state, country }: City) => [country, state, name].filter(Boolean).join('-')

/** Towns that begin like what was typed come before those that only have it somewhere in their address. */
export function suggestions(query: string) {
  const words = folded(query)
    .split(/[\s,]+/)
    .filter(Boolean)
  const found = cities.flatMap((city) => {
    const address = folded(addressOf(city))
    const fits = words.length > 0 && words.every((word) => ` ${address}`.includes(` ${word}`))
    return fits ? { city, isFirst: address.startsWith(words[0] ?? '') } : []
  })
  return found
    .sort((one, other) => Number(other.isFirst) - Number(one.isFirst))
    .slice(0, SUGGESTED)
    .map(({ city }) => ({ place_id: idOf(city), description: addressOf(city) }))
}

export const suggestPlaces: Handler = (request, response, url) =>
  sendJson(request, response, suggestions(url.searchParams.get('query') ?? ''))

export const showPlace: Handler = (request, response, url) => {
  const id = decodeURIComponent(url.pathname.slice('/places/'.length))
  const city = cities.find((each) => idOf(each) === id)
  if (!city) throw new HttpError(404, 'There is no such place.')
  const { name, state, country, latitude, longitude } = city
  return sendJson(request, response, {
    place_id: id,
    formatted_address: addressOf(city),
    geometry: { location: { lat: latitude, lng: longitude } },
    address_components: [
      { short_name: name, types: ['locality'] },
      ...(state ? [{ short_name: state, types: ['administrative_area_level_1'] }] : []),
      { short_name: country, types: ['country'] },
    ],
  })
}
