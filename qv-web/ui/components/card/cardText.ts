import { CARD_DOCUMENT, CARD_LINK, CARD_QUOTE, CARD_RESEARCH } from './cardTypes'
import { getMajorVersion, isVersionAtLeast } from './cardVersion'
import type { ChapterSettings, ContentCard } from './contentCard'

const isFilled = (text: string | null | undefined): text is string => Boolean(text?.trim())

/** Old documents and links store the name of the file or page as their title, which isn't shown. */
function getTitle({ type, vs, title }: ContentCard) {
  if (type === CARD_DOCUMENT && !isVersionAtLeast(vs, '1.0.2')) return undefined
  if (type === CARD_LINK && getMajorVersion(vs) < 1) return undefined
  return isFilled(title) ? title : undefined
}

/** The card's own setting has priority over that of its chapter. */
export function showsTitle(
  { showTitle, reference }: Partial<Pick<ContentCard, 'showTitle' | 'reference'>>,
  chapterSettings: ChapterSettings | null | undefined,
) {
  const isInSettings = chapterSettings && 'showTitle' in chapterSettings
  return showTitle ?? (isInSettings ? chapterSettings.showTitle : reference?.chapterSource?.showTitle) ?? true
}

/** The title and text to show above a card. Leaves out what is blank, hidden, or already part of the body of a publication or quote. */
export function getCardText(card: ContentCard, chapterSettings?: ChapterSettings | null): { title?: string; body?: string } {
  return {
    title: card.type !== CARD_RESEARCH && showsTitle(card, chapterSettings) ? getTitle(card) : undefined,
    body: card.type !== CARD_QUOTE && isFilled(card.body) ? card.body : undefined,
  }
}

export const hasText = (card: ContentCard) => isFilled(card.body) || getTitle(card) !== undefined

/** An excerpt of a text that is too long for a list, cut at a paragraph if possible. */
export function getExcerpt(text: string, maxLength = 4000): string {
  if (text.length <= maxLength) return text
  const length = maxLength / 2.5
  const start = text.slice(0, length)
  const end = Math.max(start.lastIndexOf('\n\n'), 0) || Math.max(start.lastIndexOf(' '), 0) || length
  return start.slice(0, end)
}
