import { translatedTexts } from '../external/translations'
import { sendJson } from './body'
import type { Handler } from './handler'

const files = import.meta.glob<Record<string, string>>('../../texts/*/*.json', { eager: true, import: 'default' })

const textsOf = (language: string) =>
  Object.entries(files).flatMap(([name, content]) => (name.includes(`/texts/${language}/`) ? [content] : []))

/** The status while translations are still missing. The client doesn't cache such a response. */
const INCOMPLETE = 203

/** All texts of a language as one flat object. The texts are in English if there are none in that language. */
export const serveTexts: Handler = async (request, response, url) => {
  // Users choose "ar-eg" or "zh ", but the texts are in "ar" or "zh".
  const language = decodeURIComponent(url.pathname.split('/')[2]!).replace(/-[a-z]+$| $/, '')
  const bundled = textsOf(language)
  const translated = await translatedTexts(language)
  const texts = Object.assign({}, ...(bundled.length > 0 ? bundled : textsOf('en')), translated)
  return sendJson(request, response, texts, translated ? 200 : INCOMPLETE)
}
