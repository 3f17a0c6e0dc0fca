import { useNavigate } from 'react-router'
import AccountSettingsFrame from '../../components/questEdition/AccountSettingsFrame'
import { GuardianOnly } from '../../components/questEdition/GuardianOnly'
import GuardianSettings from '../../components/questEdition/GuardianSettings'

export default function GuardianSettingsPage() {
  const navigate = useNavigate()
  return (
    <GuardianOnly>
      <AccountSettingsFrame title="Account Settings" onBack={() => navigate('/account/switch')}>
        <GuardianSettings />
      </AccountSettingsFrame>
    </GuardianOnly>
  )
}
