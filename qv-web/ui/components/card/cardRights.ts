import type { ContentCard } from './contentCard'

/** Whether the viewer may change a member of the card, or do something with it; an answer with `options` allows only those values. */
export function canUpdateField(card: Pick<ContentCard, 'updateFeatureConstraints'> | null | undefined, field: string) {
  if (!card) return false
  const { canEditAllFields, featuresUserCanEdit } = card.updateFeatureConstraints ?? { canEditAllFields: true }
  const constraint = featuresUserCanEdit?.find((each) => each?.field === field)
  if (!constraint) return canEditAllFields ?? false
  return constraint.canUpdate ? constraint : false
}

/** Whether the viewer may change anything of the card at all. */
export function canUpdateAnyField({ updateFeatureConstraints: constraints }: Pick<ContentCard, 'updateFeatureConstraints'>) {
  return !constraints || constraints.canEditAllFields || Boolean(constraints.featuresUserCanEdit?.some((each) => each?.canUpdate))
}

/** The choices that a right leaves, in their order. */
export function getAllowedChoices<Choice extends { value: string }>(choices: readonly Choice[], right: ReturnType<typeof canUpdateField>) {
  const options = typeof right === 'object' ? right.options : undefined
  return options ? choices.filter(({ value }) => options.includes(value)) : [...choices]
}
