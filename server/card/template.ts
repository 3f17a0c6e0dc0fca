import { getCardFacts } from 'qv-core/rules/cardFacts'
import { audienceKey, canManageCard, canViewCard } from '../permissions'
import { type CardRecord, type UserRecord, users } from '../store/records'
import { isContainer } from './card'
import { copyCard } from './tree'

interface CopyOptions {
  /** Changes to the copy of the template itself, such as its title. */
  changes: Partial<CardRecord>
  /** The person or group that becomes the author of all copied cards. */
  author: string
  /** Marks the copies of placeholder texts as placeholders too, so that the user replaces them. */
  keepsPlaceholders?: boolean
}

/**
 * Copies a template: its containers with their settings, layout cards, and texts that are marked as part of the template, but never
 * people's posts. Containers with another audience than the template are only copied if the user can view them.
 */
export function copyTemplate(
  user: UserRecord,
  template: CardRecord,
  parent: CardRecord | undefined,
  { changes, author, keepsPlaceholders }: CopyOptions,
) {
  const audience = audienceKey(template)
  function isCopied(card: CardRecord): boolean {
    // A dynamic card has no content of its own: it shows data of its group.
    if (isContainer(card) || card.isTemplate || card.type === 'dynamic') return audienceKey(card) === audience || canViewCard(user, card)
    const cardAuthor = users.get(card.author)
    return getCardFacts(card.type).isLayout === true && canViewCard(user, card) && (!cardAuthor || canManageCard(cardAuthor, card))
  }
  return copyCard(template, parent, {
    isCopied,
    changes: { author, ...changes },
    changesToAll: ({ type, isTemplate }) => ({
      author,
      isAnonymous: undefined,
      customFields: undefined,
      isTemplate: keepsPlaceholders === true && type === 'text' && isTemplate === true,
    }),
  })
}
