import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import './VoteBooth.css'

/** The voting controls above a card in a vote booth, with a button to skip the card. */
export function VoteBooth({ skip, children }: { skip(): void; children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="vote-booth">
      <h3>{t('common:imports.qvWeb.ui.components.voting.vote_heading', 'Vote')}</h3>
      {children}
      <Button variant="quiet" onClick={skip}>
        {t('common:imports.qvWeb.ui.components.voting.skip_vote', 'Skip')}
      </Button>
    </div>
  )
}
