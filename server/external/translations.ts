import { LANGUAGE_NAMES } from 'qv-core/rules/languageNames'
import { logInfo } from '../log'
import { settings } from '../settings'

/** In ms. A page can't be shown before it has its texts. */
const TIMEOUT = 5000
/** In bytes. All texts in one language take a tenth of it at most. */
const MAX_SIZE = 2_000_000
const MAX_DEPTH = 20

const HOUR = 3_600_000
const MINUTE = 60_000

/** The language codes that clients use. The service is only asked for texts in these languages. */
const CODES = new Set(['no', ...Object.keys(LANGUAGE_NAMES).flatMap((code) => [code, code.split('-')[0]])])

type Texts = Record<string, string>

/** Flattens nested texts, with keys such as "menu.home". Leaves out empty texts: services return them for what isn't translated yet. */
function flatten(value: unknown, path: string[] = []): [key: string, text: string][] {
  if (typeof value === 'string') return value ? [[path.join('.'), value]] : []
  if (!(value instanceof Object) || Array.isArray(value) || path.length > MAX_DEPTH) return []
  return Object.entries(value).flatMap(([name, inner]) => flatten(inner, [...path, name]))
}

async function fetchTexts(language: string): Promise<Texts> {
  const url = `${settings.translationsUrl}/?lng=${encodeURIComponent(language)}&v=3.1.77`
  const { ok, status, body } = await fetch(url, { signal: AbortSignal.timeout(TIMEOUT) })
  if (!ok || !body) throw new Error(`status ${status}`)
  const parts: Uint8Array[] = []
  let size = 0
  for await (const part of body) {
    size += part.length
    if (size > MAX_SIZE) throw new Error('the response is too large')
    parts.push(part)
  }
  const texts = JSON.parse(Buffer.concat(parts).toString())
  if (!(texts instanceof Object) || Array.isArray(texts)) throw new Error('the response contains no texts')
  return Object.fromEntries(flatten(texts))
}

const cache = new Map<string, Promise<Texts | undefined>>()

/** The translation service's texts in a language, cached for an hour. Undefined while the service doesn't respond. */
export async function translatedTexts(language: string): Promise<Texts | undefined> {
  if (!settings.translationsUrl || !CODES.has(language)) return {}
  const cached = cache.get(language)
  if (cached) return cached
  const texts = fetchTexts(language).catch((error) => {
    logInfo(`No texts in "${language}" from the translation service: ${error.message}`)
    return undefined
  })
  cache.set(language, texts)
  texts.then((received) => setTimeout(() => cache.delete(language), received ? HOUR : MINUTE).unref())
  return texts
}
