import { APP_CONFIG } from 'qv-core/config/appConfig'
import { brandConfig } from 'qv-core/config/siteBranding'
import { findCard, isFlagged } from '../card/card'
import { linkRoot } from '../outbox'
import { previewOf } from '../plainText'
import { groups } from '../records'
import { findsCard } from '../rights'
import { plain } from './page'

// Messengers and search engines run no scripts: the page as it is served tells them what a visitor finds at its address.

interface Introduction {
  title: string
  text: string
  picture?: string | null
}

const FIRST_WORDS = 200

function introduceCard(address: string): Introduction | undefined {
  const card = findCard(address)
  if (!card || isFlagged(card) || !findsCard(undefined, card)) return undefined
  const words = previewOf(card.description || card.body || card.prompt, FIRST_WORDS)
  return { title: card.title || previewOf(words, 60), text: words, picture: card.media?.thumb }
}

function introduceGroup(id: string): Introduction | undefined {
  const group = groups.get(id)
  if (group?.settings.protectionLevel !== 'public') return undefined
  const { full_name: name, short_bio: text, coverPhoto, picture } = group.profile
  return { title: name ?? '', text: previewOf(text, FIRST_WORDS), picture: coverPhoto || picture }
}

const PAGES: [address: RegExp, introduce: (name: string) => Introduction | undefined][] = [
  [/^\/(?:c|r|quest|course|survey|creation)\/([^/]+)\/?$/, introduceCard],
  [/^\/g\/([^/]+)/, introduceGroup],
]

/** What a visitor may know of a page: nothing of what isn't public. */
function introduce(path: string): Introduction | undefined {
  for (const [address, ask] of PAGES) {
    const name = address.exec(path)?.[1]
    if (name) return ask(name)
  }
  return undefined
}

/** What the site says of itself, under the name by which it was asked. */
function introduceSite(host: string): Introduction {
  const { siteName, metaInfo, copyright } = brandConfig(APP_CONFIG.public, { host, isNative: false })
  const picture = metaInfo?.image && new URL(metaInfo.image).pathname
  return { title: siteName ?? metaInfo?.title ?? copyright, text: metaInfo?.description ?? '', picture }
}

/** Messengers show no picture that is too large. */
function pictureAt(address: string | null | undefined, root: string) {
  if (!address || !URL.canParse(address, root)) return undefined
  const url = new URL(address, root)
  if (url.pathname.startsWith('/files/')) url.searchParams.set('width', '1200')
  return url.href
}

/** The entries for the head of the page at an address. */
export function entriesFor(path: string, host = ''): string {
  const site = introduceSite(host)
  const { title, text, picture = site.picture } = introduce(path) ?? site
  const root = linkRoot(host)
  const entries = Object.entries({
    description: text,
    'og:site_name': site.title,
    'og:title': title,
    'og:description': text,
    'og:image': pictureAt(picture, root),
    'og:url': new URL(root + path).href,
    'twitter:card': picture && 'summary_large_image',
  })
  const written = entries.flatMap(([name, value]) => (value ? `<meta name="${name}" property="${name}" content="${plain(value)}">` : []))
  return [`<title>${plain(title)}</title>`, ...written].join('\n')
}
