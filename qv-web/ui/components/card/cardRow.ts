import type { TFunction } from 'i18next'
import { formatDate } from 'qv-core/utilities/formatDate'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { CARD_DOCUMENT, CARD_IMAGE, CARD_IMAGE_FULL, CARD_LINK, CARD_TEXT, CARD_VIDEO } from './cardTypes'
import type { ContentCard } from './contentCard'
import { getPreviewUrl } from './fileUrls'
import { getPostTypeLabel } from './postTypeLabel'

const TYPES_WITH_DESCRIPTION: readonly (string | null | undefined)[] = [CARD_IMAGE, CARD_IMAGE_FULL, CARD_LINK, CARD_VIDEO]

/** Texts show their author's picture, which may be missing; all other cards have a picture. */
function getPicture({ type, title, media, author, reference }: ContentCard, displaySocialHeader: boolean) {
  if (type !== CARD_TEXT) return media?.thumb || getDefaultCoverImage()
  return displaySocialHeader ? author?.profile?.picture : reference?.groupSource?.profile?.coverPhoto || getDefaultCoverImage(title)
}

/** Truncates a text, without a space before the ellipsis. */
export const shorten = (text: string, length: number) => (text.length > length ? `${text.slice(0, length).trim()}...` : text)

/** The content of a card's row in a list. */
export function getCardRow(card: ContentCard, displaySocialHeader: boolean, t: TFunction) {
  const { type, title, links, description, body, date } = card
  const text = TYPES_WITH_DESCRIPTION.includes(type) && description ? description : body
  return {
    title: title?.trim() || links?.title?.trim() || '',
    /** Shown if there is no title. Cards without any text are described by their type. */
    text: shorten(text?.trim() ?? '', 50) || getPostTypeLabel(card, t),
    date: formatDate(date?.last_update, 'MMM D YYYY'),
    picture: getPicture(card, displaySocialHeader),
  }
}

/** The URL of the card's content, such as its picture, document or link. */
export function getContentUrl({ type, media, links }: ContentCard) {
  if (type === CARD_IMAGE) return media?.thumb
  return type === CARD_DOCUMENT ? getPreviewUrl(links?.source) : links?.source
}
