import type { LinkMetaData } from 'qv-core/graphql/generated/schemaTypes'
import { lookUp } from '../input/lookUp'
import { fetchPage, type Page } from './fetchPage'

const ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' }

const decodeEntities = (text: string | undefined) =>
  text
    ?.replace(/&(?:#(\d{1,7})|#x([\da-f]{1,6})|(\w+));/gi, (whole, decimal, hexadecimal, name) => {
      if (name) return lookUp(ENTITIES, name.toLowerCase()) ?? whole
      const code = decimal ? Number(decimal) : Number.parseInt(hexadecimal, 16)
      return code <= 0x10ffff ? String.fromCodePoint(code) : whole
    })
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, 500) || null

function attributesOf(tag: string): Record<string, string> {
  const pairs = tag.matchAll(/(?<![\w:-])([\w:-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/g)
  return Object.fromEntries(
    [...pairs].map(([, name, ...values]) => [name.toLowerCase(), values.find((value) => value !== undefined) ?? '']),
  )
}

const MAX_TAG_LENGTH = 4000
/** Pages with useful metadata have less than half as many tags as this. */
const MAX_TAGS = 200

export function metaDataOf({ url, type, text }: Page): LinkMetaData {
  const metadata = new Map<string, string>()
  for (const rest of text.split(/<meta\s/i, MAX_TAGS).slice(1)) {
    const { property, name, itemprop, content } = attributesOf(rest.slice(0, MAX_TAG_LENGTH).split('>', 1)[0]!)
    const key = (property ?? name ?? itemprop)?.toLowerCase()
    if (key && content && !metadata.has(key)) metadata.set(key, content)
  }
  const first = (...keys: string[]) => decodeEntities(keys.map((key) => metadata.get(key)).find(Boolean))
  const picture = type.startsWith('image/') ? url.href : first('og:image', 'og:image:url', 'twitter:image')
  const image = picture && URL.canParse(picture, url.href) ? new URL(picture, url) : null
  return {
    url: url.href,
    title: first('og:title', 'twitter:title') ?? decodeEntities(/<title[^<>]*>([^<]{1,2000})/i.exec(text)?.[1]) ?? url.host,
    description: first('og:description', 'description', 'twitter:description'),
    image: image && /^https?:$/.test(image.protocol) ? image.href : null,
    publisher: first('og:site_name', 'application-name') ?? url.host,
    author: first('author', 'article:author'),
    date: first('article:published_time', 'date'),
  }
}

/** A preview of a typed link: only its host if the page can't be read, and null if it isn't a link. */
export async function linkPreview(input: string | null | undefined, load = fetchPage): Promise<LinkMetaData | null> {
  const typedUrl = input?.trim() ?? ''
  const text = /^[a-z][a-z\d+.-]*:\/\//i.test(typedUrl) ? typedUrl : `https://${typedUrl}`
  const url = URL.canParse(text) ? new URL(text) : undefined
  if (!url || !/^https?:$/.test(url.protocol) || url.username || !/[.:]/.test(url.hostname)) return null
  try {
    // Keep the typed URL: a private file redirects the server to a login page.
    return { ...metaDataOf(await load(url)), url: url.href }
  } catch {
    return { url: url.href, title: url.host }
  }
}
