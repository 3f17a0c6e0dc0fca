import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import AccountSettingsFrame from '../../components/questEdition/account/AccountSettingsFrame'
import { GuardianOnly } from '../../components/questEdition/account/GuardianOnly'

/** A page with a guardian's settings. */
export function GuardianPage({ title, children }: { title: string; children: ReactNode }) {
  const navigate = useNavigate()
  return (
    <GuardianOnly>
      <AccountSettingsFrame title={title} onBack={() => navigate('/account/switch')}>
        {children}
      </AccountSettingsFrame>
    </GuardianOnly>
  )
}
