import { useTranslation } from 'react-i18next'
import { WarningIcon } from '../../dsc/icons'
import './ClaimAccountHeader.css'
import { ClaimAccount } from './screens'

/** For somebody who came by a link and has no more than a name yet. */
export function ClaimAccountHeader() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.account.claimAccount' })
  return (
    <aside className="claim-account-header">
      <WarningIcon />
      <p>
        <strong>{t('this_is_unclaimed_account', 'This is an unclaimed account.')}</strong>
        {t('claim_it', " Claim it before it's lost.")}
      </p>
      <ClaimAccount />
    </aside>
  )
}
