import type { TFunction } from 'i18next'
import { formatDate } from 'qv-core/utilities/formatDate'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { CARD_DOCUMENT, CARD_IMAGE, CARD_IMAGE_FULL, CARD_LINK, CARD_TEXT, CARD_VIDEO } from './cardTypes'
import type { ContentCard } from './contentCard'
import { getPreviewUrl } from './fileUrls'
import { getPostTypeLabel } from './postTypeLabel'

const TYPES_WITH_DESCRIPTION: readonly (string | null | undefined)[] = [CARD_IMAGE, CARD_IMAGE_FULL, CARD_LINK, CARD_VIDEO]

/** A text shows its author, who may have no picture; every card has one. */
function getPicture({ type, title, media, author, reference }: ContentCard, displaySocialHeader: boolean) {
  if (type !== CARD_TEXT) return media?.thumb || getDefaultCoverImage()
  return displaySocialHeader ? author?.profile?.picture : reference?.groupSource?.profile?.coverPhoto || getDefaultCoverImage(title)
}

/** As long as it fits, without a blank before the dots. */
export const shorten = (text: string, length: number) => (text.length > length ? `${text.slice(0, length).trim()}...` : text)

/** What a card says in one line of a list. */
export function getCardRow(card: ContentCard, displaySocialHeader: boolean, t: TFunction) {
  const { type, title, links, description, body, date } = card
  const text = TYPES_WITH_DESCRIPTION.includes(type) && description ? description : body
  return {
    title: title?.trim() || links?.title?.trim() || '',
    /** In place of a title; a picture without words says what it is. */
    text: shorten(text?.trim() ?? '', 50) || getPostTypeLabel(card, t),
    date: formatDate(date?.last_update, 'MMM D YYYY'),
    picture: getPicture(card, displaySocialHeader),
  }
}

/** Where the content of a card lies. */
export function getContentUrl({ type, media, links }: ContentCard) {
  if (type === CARD_IMAGE) return media?.thumb
  return type === CARD_DOCUMENT ? getPreviewUrl(links?.source) : links?.source
}
