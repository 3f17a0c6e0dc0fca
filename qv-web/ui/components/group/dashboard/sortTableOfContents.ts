import { CARD_CHAPTER } from '../../card/cardTypes'
import type { DashboardGroup } from '../group'

type Contents = Pick<DashboardGroup, 'tableOfContents' | 'settings'>

/** The group's library in the order set by its admins, or else chapters first. */
export function sortTableOfContents({ tableOfContents, settings }: Contents) {
  const cards = tableOfContents?.results ?? []
  const chaptersFirst = [...cards.filter(({ type }) => type === CARD_CHAPTER), ...cards.filter(({ type }) => type !== CARD_CHAPTER)]
  const ranks = new Map(settings?.tocSettings?.rankOrder?.map((entry) => [entry?.key, entry?.value]))
  const rankOf = ({ url }: { url?: string | null }) => ranks.get(url) ?? Number.POSITIVE_INFINITY
  return chaptersFirst.sort((one, other) => (rankOf(one) < rankOf(other) ? -1 : Number(rankOf(one) > rankOf(other))))
}
