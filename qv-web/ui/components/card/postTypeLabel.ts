import type { TFunction } from 'i18next'
import { CARD_TEXT, POST_LABEL_TYPES } from './cardTypes'

/** What kind of thing a card is, in words: "Post", "Blog post", "Channel". */
export function getPostTypeLabel({ type }: { type?: string | null }, t: TFunction): string {
  const post = t('common:global.nouns.post', 'Post')
  if (!type || type === CARD_TEXT) return post
  const kind = t(`common:global.constants.cards.types.${type}`)
  return POST_LABEL_TYPES.includes(type) ? `${kind} ${post}` : kind
}
