import { useTranslation } from 'react-i18next'
import type { getWhitelabelVerbage } from '../generic/whitelabelVerbage'

/** The words with which a pledge replaces the usual ones, each with the key of the text that it stands for. */
export type Wording = Parameters<typeof getWhitelabelVerbage>[1]

/** Gives the texts of pledges, in a pledge's own wording where it has one. */
export function usePledgeText(wording?: Wording) {
  const { t } = useTranslation()
  return (leaf: string, english: string) => {
    const own = wording?.find(({ _id }) => _id.endsWith(`.pledgeCard.${leaf}`))?.value
    return own ? t(own) : t(`common:imports.qvWeb.ui.components.card.pledgeCard.${leaf}`, english)
  }
}
