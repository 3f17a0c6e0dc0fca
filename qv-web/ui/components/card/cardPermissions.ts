import type { ContentCard } from './contentCard'

type ConstrainedCard = Pick<ContentCard, 'updateFeatureConstraints'> | null | undefined

const isUnrestricted = ({ updateFeatureConstraints: constraints }: NonNullable<ConstrainedCard>) =>
  !constraints || constraints.canEditAllFields

/** Whether the viewer may edit a field of the card or run an action on it. If the result has `options`, only those values are allowed. */
export function canUpdateField(card: ConstrainedCard, field: string) {
  if (!card) return false
  if (isUnrestricted(card)) return true
  const constraint = card.updateFeatureConstraints?.featuresUserCanEdit?.find((each) => each?.field === field)
  return constraint?.canUpdate ? constraint : false
}

/** Whether the viewer may edit any field of the card. */
export function canUpdateAnyField(card: ConstrainedCard) {
  if (!card) return false
  return isUnrestricted(card) || Boolean(card.updateFeatureConstraints?.featuresUserCanEdit?.some((each) => each?.canUpdate))
}

/**
 * Authors choose whether their post is anonymous if the chapter leaves it open. They can always reveal their name later,
 * unless the chapter hides authors.
 */
export function canChooseAnonymity(
  { author, library_settings, reference }: Pick<ContentCard, 'author' | 'library_settings' | 'reference'>,
  viewer: string | undefined,
) {
  const chapterShowsAuthors = reference?.chapterSource?.library_settings?.displaySocialHeaders
  return (
    author?._id === viewer && (chapterShowsAuthors == null || (chapterShowsAuthors && library_settings?.displaySocialHeaders === false))
  )
}

/** Removes the choices that the permission doesn't allow. */
export function getAllowedChoices<Choice extends { value: string }>(
  choices: readonly Choice[],
  permission: ReturnType<typeof canUpdateField>,
) {
  const options = typeof permission === 'object' ? permission.options : undefined
  return options ? choices.filter(({ value }) => options.includes(value)) : [...choices]
}
