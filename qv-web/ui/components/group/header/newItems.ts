import type { TFunction } from 'i18next'

/** Such as "1 new item" or "35 new items". */
export const newItems = (count: number, t: TFunction) =>
  `${count} ${count === 1 ? t('common:global.new_item', 'new item') : t('common:global.new_items', 'new items')}`
