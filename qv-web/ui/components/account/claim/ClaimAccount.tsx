import { useCurrentUser } from 'qv-core/client/currentUser'
import { getBrandLogos } from 'qv-core/config/brandedConfig'
import { useClaimEphemeralAccountMutation } from 'qv-core/graphql/user/generated/mutations'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { useModal } from '../../../dsc/overlay/useModal'
import { useAction } from '../../generic/useAction'
import { AccountNotice } from '../AccountNotice'
import './ClaimAccount.css'

/** Turns a temporary account, which has only a name, into a permanent one with email and password. */
export function ClaimAccount() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.account.claimAccount' })
  const { refetchCurrentUser } = useCurrentUser()
  const { closeModal } = useModal()
  const [email, setEmail] = useState('')
  const [password, setPassword] = useState('')
  const [claimAccount] = useClaimEphemeralAccountMutation()
  const [logo, whiteLogo] = getBrandLogos()

  const [claim, { isRunning, error }] = useAction(
    async () => {
      await claimAccount({ variables: { email, password } })
      await refetchCurrentUser()
      closeModal()
    },
    { showsError: true },
  )
  function submit(event: FormEvent) {
    event.preventDefault()
    claim()
  }
  return (
    <form className="claim-account" onSubmit={submit}>
      <header>
        <img src={whiteLogo || logo} alt="Logo" />
        <h2>{t('finish_signing_up', 'Finish Signing Up')}</h2>
      </header>
      <p>{t('claim_instructions', 'Claim your account by entering an email and password.')}</p>
      <FilledTextField label={t('email', 'Email')} type="email" autoComplete="email" value={email} onChange={setEmail} />
      <FilledTextField
        label={t('password', 'Password')}
        type="password"
        autoComplete="new-password"
        maxLength={256}
        value={password}
        onChange={setPassword}
      />
      {error && <AccountNotice isError>{error}</AccountNotice>}
      <Button type="submit" loading={isRunning}>
        {t('claim_account', 'Claim Account')}
      </Button>
    </form>
  )
}
