import { PERSONAL_SHELF } from '../card/cardReference'
import type { EntityOf } from './searchHits'

type Card = EntityOf<'ContentCard'>

/** The beginning of a text. */
export const getExcerpt = (text: string, length: number) => `${text.slice(0, length).trim()}...`

/** The card's group, or otherwise its book, with the path of the card's channel. */
export function getCardLocation({ reference }: Card): { title: string; to: string } | undefined {
  const to = reference?.chapterSource?.reference?.href
  const title = reference?.groupSource?.profile?.full_name || reference?.bookSource?.title
  return to && title && reference.shelfSource?.url !== PERSONAL_SHELF ? { title, to } : undefined
}

/** The author is shown only if both the card's and its chapter's settings allow it. */
export const showsAuthor = ({ library_settings, reference }: Card) =>
  library_settings?.displaySocialHeaders === true && reference?.chapterSource?.library_settings?.displaySocialHeaders !== false
