import { MENTION_URL_PREFIX } from 'editor/document/parsing/url'
import type { RendererRule } from 'markdown-it'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { linkTarget } from '../link/linkTarget'
import { MENTION_ADMINS, MENTION_ALL } from './mentions'

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const escaped = (value: string) => value.replace(/[&<>"]/g, (sign) => ENTITIES[sign])

const anchor = (attributes: Record<string, string | false | undefined>) => {
  const pairs = Object.entries(attributes).flatMap(([name, value]) => (value ? [`${name}="${escaped(value)}"`] : []))
  return `<a ${pairs.join(' ')}>`
}

/** Renders links to people, internal pages and external sites. Those with `data-window` are opened by `openMarkdownLink`. */
export const renderLinkOpen: RendererRule = (tokens, index) => {
  const url = String(tokens[index].attrGet('href') ?? '')
  const title = tokens[index].attrGet('title')?.toString()
  const isNative = isNativePlatform()

  if (url.includes(MENTION_URL_PREFIX)) {
    const id = url.split(MENTION_URL_PREFIX).find(Boolean) ?? ''
    const isGroupMention = [MENTION_ALL, MENTION_ADMINS].some((id) => url.includes(id))
    const className = isGroupMention ? 'mention-link no-pointer-event' : 'mention-link'
    const href = `/u/${encodeURIComponent(id)}`
    return anchor(isNative ? { class: className, href, title } : { class: className, href, target: '_blank' })
  }

  if (url.startsWith('#')) return anchor({ href: url, title })
  const destination = linkTarget(url, true)
  if (!destination) return '<a>'
  if ('route' in destination) return anchor({ href: destination.route, title, 'data-window': '_self' })
  const { href } = destination
  if (!isNative) return anchor({ href, title, target: /^https?:|^\//i.test(href) && '_blank' })
  return anchor({ href, title, target: '_system', 'data-window': '_system' })
}
