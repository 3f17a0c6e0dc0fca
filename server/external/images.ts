import { foldText } from 'qv-core/rules/searchText'
import { sendJson } from '../http/body'
import type { Handler } from '../http/handler'

// Replaces an image search service: finds the client's own pictures, and responds with the field names of the service.

const PER_PAGE = 30
const LANDSCAPES = 41

// The search words for the landscapes, which alternate between five views and eight lights.
const VIEWS = ['hills valley meadow', 'sea water boat harbour sail', 'mountains peaks snow', 'fields farm garden', 'woods forest trees']
const LIGHTS = [
  'blue sky day spring',
  'sunset violet evening',
  'morning mint light',
  'night moon dark blue',
  'autumn gold orange warm',
  'winter haze grey blue',
  'evening rose pink',
  'summer green sun',
]

const SCENES = {
  kingfisher: 'bird river branch water animal nature',
  saplings: 'trees planting spring garden green nature',
  soil: 'earth ground worm roots garden science',
  bread: 'baking food loaf kitchen',
  pots: 'pottery clay ceramics craft shelf',
  lanterns: 'night choir singing music people lights party',
  kayaks: 'river boats rowing paddle sport water',
  mill: 'old house river wheel building',
  'kite-3': 'kite sky wind play children craft',
}

const pictures = [
  ...Object.entries(SCENES).map(([name, subjects]) => ({ path: `/images/scenes/${name}.jpg`, subjects })),
  ...Array.from({ length: LANDSCAPES }, (_, index) => ({
    path: `/images/defaults/cover_images/CoverPhoto-${index + 1}.jpg`,
    subjects: `landscape nature ${VIEWS[(index + 1) % VIEWS.length]} ${LIGHTS[(index + 1) % LIGHTS.length]}`,
  })),
].map(({ path, subjects }) => ({ path, subjects: [...subjects.split(' '), path.replace(/.*\/|-?\d*\.jpg/g, '')] }))

/** The pictures that match all words of the query. A word matches subjects that begin with it. */
export function findPictures(query: string): string[] {
  const words = [...new Set(foldText(query).split(/\W+/).filter(Boolean))]
  return pictures
    .filter(({ subjects }) => words.every((word) => subjects.some((subject) => subject.startsWith(word.replace(/s$/, '')))))
    .map(({ path }) => path)
}

export const searchPictures: Handler = (request, response, url) => {
  const paths = findPictures(url.searchParams.get('query') ?? '')
  const page = Math.max(Number(url.searchParams.get('page')) || 1, 1)
  const results = paths.slice((page - 1) * PER_PAGE, page * PER_PAGE).map((path) => ({
    urls: { raw: path },
    links: { download_location: path },
    user: { name: 'Quorvane', links: { html: '/' } },
  }))
  return sendJson(request, response, { total: paths.length, total_pages: Math.ceil(paths.length / PER_PAGE), results })
}
