import { useTranslation } from 'react-i18next'
import type { getWhitelabelVerbage } from '../generic/whitelabelVerbage'

/** Texts of a pledge that replace the usual ones, by translation key. */
export type Wording = Parameters<typeof getWhitelabelVerbage>[1]

/** Returns a function that gives a pledge's own text or, if it has none, the usual one. */
export function usePledgeText(wording?: Wording) {
  const { t } = useTranslation()
  return (key: string, english: string) => {
    const customKey = wording?.find(({ _id }) => _id.endsWith(`.pledgeCard.${key}`))?.value
    return customKey ? t(customKey) : t(`common:imports.qvWeb.ui.components.card.pledgeCard.${key}`, english)
  }
}
