import { APP_CONFIG } from 'qv-core/config/appConfig'
import { brandConfig } from 'qv-core/config/siteBranding'
import { isOwnPicture } from 'qv-core/rules/ownPictures'
import { findCard, isFlagged } from '../card/card'
import { linkRoot, sendsSms } from '../outbox'
import { previewOf } from '../plainText'
import { groups } from '../records'
import { findsCard, hidesAuthor } from '../rights'
import { settings } from '../settings'
import { plain } from './page'

// Messengers and search engines run no scripts, and a visitor's phone needs a while for them. So the page as it is served
// says already what is found at its address.

type Look = 'post' | 'photo' | 'event' | 'group' | 'group dated'

interface Introduction {
  title?: string | null
  text?: string | null
  picture?: string | null
  /** How the page shows it before any code runs; index.html has the styles. */
  look?: Look
}

/** Other kinds begin in ways of their own, and wait for the code. */
const LOOKS: Record<string, Look> = { text: 'post', link: 'post', video: 'post', document: 'post', image: 'photo', event: 'event' }

function introduceCard(address: string): Introduction | undefined {
  const card = findCard(address)
  if (!card || isFlagged(card) || !findsCard(undefined, card)) return undefined
  const { type, title, body, description, prompt, media, aliases } = card
  return {
    title,
    text: body || description || prompt,
    picture: media?.thumb,
    look: aliases?.length || hidesAuthor(card) ? undefined : LOOKS[type],
  }
}

function introduceGroup(id: string): Introduction | undefined {
  const group = groups.get(id)
  if (group?.settings.protectionLevel !== 'public') return undefined
  const { full_name: title, short_bio: text, coverPhoto, picture } = group.profile
  return { title, text, picture: coverPhoto || picture, look: group.subtype === 'event' ? 'group dated' : 'group' }
}

const PAGES: [address: RegExp, introduce: (name: string) => Introduction | undefined][] = [
  [/^\/(?:c|r|quest|course|survey|creation)\/([^/]+)\/?$/, introduceCard],
  [/^\/g\/([^/]+)/, introduceGroup],
]

/** What a visitor may know of a page: nothing of what isn't public. */
function introduce(path: string): Introduction | undefined {
  for (const [address, introduceIt] of PAGES) {
    const name = address.exec(path)?.[1]
    if (name) return introduceIt(name)
  }
  return undefined
}

/** Messengers show no picture that is too large. */
function pictureAt(address: string | null | undefined, root: string) {
  if (!address || !URL.canParse(address, root)) return undefined
  const url = new URL(address, root)
  if (url.pathname.startsWith('/files/')) url.searchParams.set('width', '1200')
  return url.href
}

/** The entries for the head of the page. What is told of no page in particular, the site says of itself. */
function headOf(page: Introduction | undefined, path: string, host: string): string {
  const { siteName, metaInfo, copyright } = brandConfig(APP_CONFIG.public, { host, isNative: false })
  const site = siteName ?? metaInfo?.title ?? copyright
  const text = page ? previewOf(page.text, 200) : metaInfo?.description
  const title = page ? page.title || previewOf(text, 60) : site
  const root = linkRoot(host)
  const picture = pictureAt(page?.picture || (metaInfo?.image && new URL(metaInfo.image, root).pathname), root)
  const entries = Object.entries({
    description: text,
    'og:site_name': site,
    'og:title': title,
    'og:description': text,
    'og:image': picture,
    'og:url': new URL(root + path).href,
    'twitter:card': picture && 'summary_large_image',
    // The client then offers every language.
    translations: settings.translationsUrl && 'all',
    // The client then offers no login by phone.
    sms: !sendsSms() && 'none',
  })
  const written = entries.flatMap(([name, value]) => (value ? `<meta name="${name}" property="${name}" content="${plain(value)}">` : []))
  return [`<title>${plain(title || site)}</title>`, ...written].join('\n')
}

function startOf({ title, text, picture, look }: Introduction): string {
  const heading = title ? `<h3>${plain(title)}</h3>` : ''
  const paragraphs = (text ?? '').split(/\n\s*\n/, 3).map((each) => `<p>${plain(previewOf(each, 1000))}</p>`)
  // The client, too, begins with the smallest one.
  const size = picture?.startsWith('/files/') ? '?width=100&quality=1' : ''
  const photo =
    (look === 'photo' || look === 'event') && picture && isOwnPicture(picture) ? `<img src="${plain(picture + size)}" alt="">` : ''
  const parts = look === 'event' ? [photo, heading] : [heading, ...paragraphs, photo]
  return `<article class="${look}">${parts.join('')}</article>`
}

/** The built page as it is served at an address. */
export function introduced(page: string, path: string, host = ''): string {
  const introduction = introduce(path)
  const start = introduction?.look ? startOf(introduction) : ''
  return page.replace('</head>', () => `${headOf(introduction, path, host)}</head>`).replace('<i></i>', () => `<i></i>${start}`)
}
