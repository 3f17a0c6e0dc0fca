import { sendJson } from './exchange'
import type { Handler } from './handler'

const files = import.meta.glob<Record<string, string>>('../../texts/*/*.json', { eager: true, import: 'default' })

const textsOf = (language: string | undefined) =>
  Object.entries(files).flatMap(([name, content]) => (name.includes(`/texts/${language}/`) ? [content] : []))

/** Every text of a language as one flat record; the English ones for a language that has none yet. */
export const serveTexts: Handler = (request, response, url) => {
  const own = textsOf(url.pathname.split('/')[2])
  return sendJson(request, response, Object.assign({}, ...(own.length > 0 ? own : textsOf('en'))))
}
