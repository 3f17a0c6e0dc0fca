import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { WarningIcon } from '../../../dsc/icons'
import { useModal } from '../../../dsc/overlay/useModal'
import './ClaimAccountBanner.css'
import { ClaimAccount } from './ClaimAccount'

/** Shown to people who came by a link and have only a temporary account. */
export default function ClaimAccountBanner() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.account.claimAccount' })
  const { newModal } = useModal()
  return (
    <aside className="claim-account-warning">
      <WarningIcon />
      <p>
        <strong>{t('this_is_unclaimed_account', 'This is an unclaimed account.')}</strong> {t('claim_it', "Claim it before it's lost.")}
      </p>
      <Button size="small" className="claim-account-button" onClick={() => newModal(<ClaimAccount />)}>
        {t('claim_account', 'Claim Account')}
      </Button>
    </aside>
  )
}
