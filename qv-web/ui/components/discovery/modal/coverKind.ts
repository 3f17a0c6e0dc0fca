import { CARD_MOBILIZATION } from '../../card/cardTypes'
import type { ContentCard } from '../../card/contentCard'

/** The type that determines the icon. For a mobilization, it depends on the first effort. */
export function getCoverKind({ type, mobilizationSettings }: Pick<ContentCard, 'type' | 'mobilizationSettings'>) {
  if (type !== CARD_MOBILIZATION) return type ?? ''
  const effort = mobilizationSettings?.efforts?.[0]
  if (effort?.card?.postingSettings?.type === 'VOLUNTEER') return 'volunteer'
  return effort?.type === 'PLEDGE' ? 'actionCampaign' : type
}
