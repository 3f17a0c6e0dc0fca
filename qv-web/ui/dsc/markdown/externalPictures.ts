import { isOwnPicture } from 'qv-core/rules/ownPictures'
import { isOwnFile } from 'qv-core/services/files/ownFiles'

const isOwn = (url: string) => url.startsWith('data:') || isOwnFile(url) || isOwnPicture(url.replace(location.origin, ''))

/** Replaces external pictures in messages and comments by links. Loading them would reveal to their server who reads the text. */
export function linkExternalPictures(html: string): string {
  if (!/<img|url\(/.test(html)) return html
  const page = document.createElement('template')
  page.innerHTML = html
  for (const picture of page.content.querySelectorAll('img')) {
    if (isOwn(picture.getAttribute('src') ?? '')) continue
    const link = document.createElement('a')
    link.href = picture.getAttribute('src') ?? ''
    link.target = '_blank'
    link.textContent = picture.alt || link.href
    picture.replaceWith(link)
  }
  for (const each of page.content.querySelectorAll<HTMLElement>('[style*="url("]'))
    if (!isOwn(/url\(["']?([^"')]+)/.exec(each.style.backgroundImage)?.[1] ?? '')) each.removeAttribute('style')
  return page.innerHTML
}
