import type { TFunction } from 'i18next'
import { CARD_TEXT, POST_LABEL_TYPES } from './cardTypes'

/** The label of a card's type, such as "Post", "Blog post" or "Channel". */
export function getPostTypeLabel({ type }: { type?: string | null }, t: TFunction): string {
  const post = t('common:global.nouns.post', 'Post')
  if (!type || type === CARD_TEXT) return post
  const kind = t(`common:global.constants.cards.types.${type}`)
  return POST_LABEL_TYPES.includes(type) ? `${kind} ${post}` : kind
}
