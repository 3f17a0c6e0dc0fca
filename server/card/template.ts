import { getCardFacts } from 'qv-core/rules/cardFacts'
import { audienceKey, canManageCard, canViewCard } from '../permissions'
import { type CardRecord, type UserRecord, users } from '../store/records'
import { isContainer } from './card'
import { copyCard } from './tree'

interface CopyOptions {
  own: Partial<CardRecord>
  /** The person or group that stands as the author of all of it. */
  author: string
  /** The texts go on waiting for words of one's own. */
  keepsQuestions?: boolean
}

/**
 * Builds on a template. It gives its places with their settings, what arranges them, and the texts that were marked for it;
 * never what people have posted there. A place that fewer people may see than the template is only given to them.
 */
export function copyTemplate(
  user: UserRecord,
  template: CardRecord,
  parent: CardRecord | undefined,
  { own, author, keepsQuestions }: CopyOptions,
) {
  const circle = audienceKey(template)
  function keeps(card: CardRecord): boolean {
    // A dynamic card has no words: it shows what its group tells.
    if (isContainer(card) || card.isTemplate || card.type === 'dynamic') return audienceKey(card) === circle || canViewCard(user, card)
    const author = users.get(card.author)
    return getCardFacts(card.type).isLayout === true && canViewCard(user, card) && (!author || canManageCard(author, card))
  }
  return copyCard(template, parent, {
    keeps,
    own: { author, ...own },
    every: ({ type, isTemplate }) => ({
      author,
      isAnonymous: undefined,
      customFields: undefined,
      isTemplate: keepsQuestions === true && type === 'text' && isTemplate === true,
    }),
  })
}
