import { PERSONAL_SHELF } from '../card/referenceHeader'
import type { EntityOf } from './searchHits'

type Card = EntityOf<'ContentCard'>

/** The first letters of a text, as a reminder of it. */
export const getExcerpt = (text: string, length: number) => `${text.slice(0, length).trim()}...`

/** The group that a card belongs to, or else the book that holds it, and the way to the card's channel there. */
export function getCardLocation({ reference }: Card): { title: string; to: string } | undefined {
  const to = reference?.chapterSource?.reference?.href
  const title = reference?.groupSource?.profile?.full_name || reference?.bookSource?.title
  return to && title && reference.shelfSource?.url !== PERSONAL_SHELF ? { title, to } : undefined
}

/** Its own settings and its chapter's must both let a card say who wrote it. */
export const showsAuthor = ({ library_settings, reference }: Card) =>
  library_settings?.displaySocialHeaders === true && reference?.chapterSource?.library_settings?.displaySocialHeaders !== false
