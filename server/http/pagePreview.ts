import { APP_CONFIG } from 'qv-core/config/appConfig'
import { brandConfig } from 'qv-core/config/siteBranding'
import { isOwnPicture } from 'qv-core/rules/ownPictures'
import { findCard } from '../card/card'
import { isHiddenByReports } from '../card/reports'
import { previewOf } from '../input/plainText'
import { baseUrlFor, canSendSms } from '../mail/sendMail'
import { canFindCard, hasHiddenAuthor } from '../permissions'
import { settings } from '../settings'
import { groups } from '../store/records'
import { escapeHtml } from './serverPage'

// Adds a preview to the served index.html: meta tags for messengers and search engines, which run no scripts, and content for visitors to
// see while the client loads.

type Layout = 'post' | 'photo' | 'event' | 'group' | 'group dated'

interface PagePreview {
  title?: string | null
  text?: string | null
  picture?: string | null
  /** How the content looks before the client runs. The styles are in index.html. */
  layout?: Layout
}

/** The layouts by card type. Cards of other types have none, because they start with content that only the client can render. */
const LAYOUTS: Record<string, Layout> = { text: 'post', link: 'post', video: 'post', document: 'post', image: 'photo', event: 'event' }

function previewCard(urlOrId: string): PagePreview | undefined {
  const card = findCard(urlOrId)
  if (!card || isHiddenByReports(card) || !canFindCard(undefined, card)) return undefined
  const { type, title, body, description, prompt, media, aliases } = card
  return {
    title,
    text: body || description || prompt,
    picture: media?.thumb,
    layout: aliases?.length || hasHiddenAuthor(card) ? undefined : LAYOUTS[type],
  }
}

function previewGroup(id: string): PagePreview | undefined {
  const group = groups.get(id)
  if (group?.settings.protectionLevel !== 'public') return undefined
  const { full_name: title, short_bio: text, coverPhoto, picture } = group.profile
  return { title, text, picture: coverPhoto || picture, layout: group.subtype === 'event' ? 'group dated' : 'group' }
}

const PAGES: [path: RegExp, getPreview: (name: string) => PagePreview | undefined][] = [
  [/^\/(?:c|r|quest|course|survey|creation)\/([^/]+)\/?$/, previewCard],
  [/^\/g\/([^/]+)/, previewGroup],
]

/** The preview of a path, if visitors may see its content. */
function previewOfPath(path: string): PagePreview | undefined {
  for (const [pattern, getPreview] of PAGES) {
    const name = pattern.exec(path)?.[1]
    if (name) return getPreview(name)
  }
  return undefined
}

function absolutePictureUrl(address: string | null | undefined, root: string) {
  if (!address || !URL.canParse(address, root)) return undefined
  const url = new URL(address, root)
  // Messengers don't show very large pictures.
  if (url.pathname.startsWith('/files/')) url.searchParams.set('width', '1200')
  return url.href
}

/** The meta tags of a page, or of the whole site if the page has no preview. */
function headTags(page: PagePreview | undefined, path: string, host: string): string {
  const { siteName, metaInfo, copyright } = brandConfig(APP_CONFIG.public, { host, isNative: false })
  const site = siteName ?? metaInfo?.title ?? copyright
  const text = page ? previewOf(page.text, 200) : metaInfo?.description
  const title = page ? page.title || previewOf(text, 60) : site
  const root = baseUrlFor(host)
  const picture = absolutePictureUrl(page?.picture || (metaInfo?.image && new URL(metaInfo.image, root).pathname), root)
  const entries = Object.entries({
    description: text,
    'og:site_name': site,
    'og:title': title,
    'og:description': text,
    'og:image': picture,
    'og:url': new URL(root + path).href,
    'twitter:card': picture && 'summary_large_image',
    // Tells the client to offer all languages.
    translations: settings.translationsUrl && 'all',
    // Tells the client not to offer login by phone.
    sms: !canSendSms() && 'none',
  })
  const tags = entries.flatMap(([name, value]) => (value ? `<meta name="${name}" property="${name}" content="${escapeHtml(value)}">` : []))
  return [`<title>${escapeHtml(title || site)}</title>`, ...tags].join('\n')
}

function initialContent({ title, text, picture, layout }: PagePreview): string {
  const heading = title ? `<h3>${escapeHtml(title)}</h3>` : ''
  const paragraphs = (text ?? '').split(/\n\s*\n/, 3).map((each) => `<p>${escapeHtml(previewOf(each, 1000))}</p>`)
  // A tiny version, which the client also shows until the picture is loaded.
  const size = picture?.startsWith('/files/') ? '?width=100&quality=1' : ''
  const photo =
    (layout === 'photo' || layout === 'event') && picture && isOwnPicture(picture) ? `<img src="${escapeHtml(picture + size)}" alt="">` : ''
  const parts = layout === 'event' ? [photo, heading] : [heading, ...paragraphs, photo]
  return `<article class="${layout}">${parts.join('')}</article>`
}

/** The built index.html with the preview for a path. */
export function withPreview(page: string, path: string, host = ''): string {
  const preview = previewOfPath(path)
  const content = preview?.layout ? initialContent(preview) : ''
  return page.replace('</head>', () => `${headTags(preview, path, host)}</head>`).replace('<i></i>', () => `<i></i>${content}`)
}
