import { sendJson } from './exchange'
import type { Handler } from './server'

const files = import.meta.glob<Record<string, string>>('../../texts/*/*.json', { eager: true, import: 'default' })

/** Every text of a language; a language that has none yet leaves the client with the English ones. */
export const serveTexts: Handler = (request, response, url) => {
  const [, , language] = url.pathname.split('/')
  const texts = Object.entries(files).filter(([name]) => name.includes(`/texts/${language}/`))
  return sendJson(request, response, Object.assign({}, ...texts.map(([, content]) => content)))
}
