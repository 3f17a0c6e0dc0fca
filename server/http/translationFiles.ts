import { translatedTexts } from '../external/translations'
import { sendJson } from './body'
import type { Handler } from './handler'

const files = import.meta.glob<Record<string, string>>('../../texts/*/*.json', { eager: true, import: 'default' })

const textsOf = (language: string) =>
  Object.entries(files).flatMap(([name, content]) => (name.includes(`/texts/${language}/`) ? [content] : []))

/** Pages don't keep what has this status: it isn't all that there is. */
const INCOMPLETE = 203

/** Every text of a language as one flat record; the English ones for a language that has none yet. */
export const serveTexts: Handler = async (request, response, url) => {
  const language = decodeURIComponent(url.pathname.split('/')[2]!)
  const own = textsOf(language)
  const translated = await translatedTexts(language)
  const texts = Object.assign({}, ...(own.length > 0 ? own : textsOf('en')), translated)
  return sendJson(request, response, texts, translated ? 200 : INCOMPLETE)
}
