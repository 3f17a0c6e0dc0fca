import type { TFunction } from 'i18next'

const text = (leaf: string, english: string) => (t: TFunction) =>
  t(`common:imports.qvWeb.ui.components.chapter.chapterBody.${leaf}`, english)

const LABELS: Record<string, string | ((t: TFunction) => string)> = {
  top: text('top', 'Top'),
  live: text('recent', 'Recent'),
  az: 'A-Z',
  leaderboard: text('top_ten', 'Top 10'),
  custom: 'Custom',
  vote: text('vote', 'Vote'),
  oldestFirst: text('oldest_first', 'Oldest'),
  ordered: text('ordered', 'Ordered'),
  archived: text('archived', 'Archived'),
  upcoming: (t) => t('common:upcoming_events', 'Upcoming Events'),
  past: (t) => t('common:past_events', 'Past Events'),
  random: 'Random',
  best_match: 'Best Match',
}

export function getFilterLabel(t: TFunction, key: string): string | undefined {
  const label = LABELS[key]
  return typeof label === 'function' ? label(t) : label
}
