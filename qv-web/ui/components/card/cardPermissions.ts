import type { ContentCard } from './contentCard'

type ConstrainedCard = Pick<ContentCard, 'updateFeatureConstraints'> | null | undefined

const isOpen = ({ updateFeatureConstraints: constraints }: NonNullable<ConstrainedCard>) => !constraints || constraints.canEditAllFields

/** Whether the viewer may change a member of the card, or do something with it; an answer with `options` allows only those values. */
export function canUpdateField(card: ConstrainedCard, field: string) {
  if (!card) return false
  if (isOpen(card)) return true
  const constraint = card.updateFeatureConstraints?.featuresUserCanEdit?.find((each) => each?.field === field)
  return constraint?.canUpdate ? constraint : false
}

/** Whether the viewer may change anything of the card at all. */
export function canUpdateAnyField(card: ConstrainedCard) {
  if (!card) return false
  return isOpen(card) || Boolean(card.updateFeatureConstraints?.featuresUserCanEdit?.some((each) => each?.canUpdate))
}

/** Whether a post bears its author's name he decides where its chapter leaves that open. What he wrote without it he can take back. */
export function canChooseAnonymity(
  { author, library_settings, reference }: Pick<ContentCard, 'author' | 'library_settings' | 'reference'>,
  viewer: string | undefined,
) {
  const chapterShows = reference?.chapterSource?.library_settings?.displaySocialHeaders
  return author?._id === viewer && (chapterShows == null || (chapterShows && library_settings?.displaySocialHeaders === false))
}

/** The choices that a right leaves, in their order. */
export function getAllowedChoices<Choice extends { value: string }>(choices: readonly Choice[], right: ReturnType<typeof canUpdateField>) {
  const options = typeof right === 'object' ? right.options : undefined
  return options ? choices.filter(({ value }) => options.includes(value)) : [...choices]
}
