import { LANGUAGE_NAMES } from 'qv-core/rules/languageNames'
import { logInfo } from '../log'
import { settings } from '../settings'

/** In ms. A page can't be shown before it has its texts. */
const TIMEOUT = 5000
/** In bytes. Five times the size of all texts in one language. */
const MAX_SIZE = 2_000_000
const MAX_DEPTH = 20

const HOUR = 3_600_000
const MINUTE = 60_000

/** The language codes that clients use. Requests for others aren't passed on to the service. */
const CODES = new Set(['no', ...Object.keys(LANGUAGE_NAMES).flatMap((code) => [code, code.split('-')[0]])])

type Texts = Record<string, string>

/** Flattens nested texts, with keys such as "menu.home". */
function flatten(value: unknown, path: string[] = []): [key: string, text: string][] {
  if (typeof value === 'string') return [[path.join('.'), value]]
  if (!(value instanceof Object) || Array.isArray(value) || path.length > MAX_DEPTH) return []
  return Object.entries(value).flatMap(([name, inner]) => flatten(inner, [...path, name]))
}

async function fetchTexts(language: string): Promise<Texts> {
  const address = `${settings.translationsUrl}/?lng=${encodeURIComponent(language)}&v=3.1.77`
  const { ok, status, body } = await fetch(address, { signal: AbortSignal.timeout(TIMEOUT) })
  if (!ok || !body) throw new Error(`It answers ${status}.`)
  const parts: Uint8Array[] = []
  let size = 0
  for await (const part of body) {
    size += part.length
    if (size > MAX_SIZE) throw new Error('It answers more than all texts can take.')
    parts.push(part)
  }
  const answer = JSON.parse(Buffer.concat(parts).toString())
  if (!(answer instanceof Object) || Array.isArray(answer)) throw new Error('It answers no record of texts.')
  return Object.fromEntries(flatten(answer))
}

const cache = new Map<string, Promise<Texts | undefined>>()

/** What the translation service adds to our own texts, cached for an hour. Undefined while the service doesn't respond. */
export async function translatedTexts(language: string): Promise<Texts | undefined> {
  if (!settings.translationsUrl || !CODES.has(language)) return {}
  const known = cache.get(language)
  if (known) return known
  const answer = fetchTexts(language).catch((error) => {
    logInfo(`The translation service gives no texts for "${language}": ${error.message}`)
    return undefined
  })
  cache.set(language, answer)
  answer.then((texts) => setTimeout(() => cache.delete(language), texts ? HOUR : MINUTE).unref())
  return answer
}
