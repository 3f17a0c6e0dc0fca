import type { ContentCard } from './contentCard'

/** Whether the viewer may change a member of the card, or do something with it; an answer with `options` allows only those values. */
export function canUpdateField(card: Pick<ContentCard, 'updateFeatureConstraints'> | null | undefined, field: string) {
  if (!card) return false
  const { canEditAllFields, featuresUserCanEdit } = card.updateFeatureConstraints ?? { canEditAllFields: true }
  if (canEditAllFields) return true
  const constraint = featuresUserCanEdit?.find((each) => each?.field === field)
  return constraint?.canUpdate ? constraint : false
}
