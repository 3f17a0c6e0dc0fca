import { foldText } from 'qv-core/rules/searchText'
import { HttpError, sendJson } from '../http/body'
import type { Handler } from '../http/handler'
import { type City, cities } from './cities'

// Replaces the place search of a maps service: finds cities in a list, and responds with the field names of the service.

const MAX_SUGGESTIONS = 5

const countryName = new Intl.DisplayNames('en', { type: 'region' })

const addressOf = ({ name, state, country }: City) => [name, state, countryName.of(country)].filter(Boolean).join(', ')

const idOf = ({ name, state, country }: City) => [country, state, name].filter(Boolean).join('-')

const entries = cities.map((city) => ({ place_id: idOf(city), description: addressOf(city), searchText: ` ${foldText(addressOf(city))}` }))

/** Cities that begin with the query come before those that only match in another part of their address. */
export function suggestions(query: string) {
  const words = [...new Set(foldText(query).split(/[\s,]+/))].filter(Boolean)
  const found = entries.filter(({ searchText }) => words.length > 0 && words.every((word) => searchText.includes(` ${word}`)))
  const isFirst = ({ searchText }: (typeof found)[number]) => searchText.startsWith(` ${words[0]}`)
  return found
    .sort((one, other) => Number(isFirst(other)) - Number(isFirst(one)))
    .slice(0, MAX_SUGGESTIONS)
    .map(({ place_id, description }) => ({ place_id, description }))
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
