import { useNavigate } from 'react-router'
import AccountSettingsFrame from '../../components/questEdition/AccountSettingsFrame'
import ChildPermissions from '../../components/questEdition/ChildPermissions'
import { GuardianOnly } from '../../components/questEdition/GuardianOnly'

export default function ChildPermissionsPage() {
  const navigate = useNavigate()
  return (
    <GuardianOnly>
      <AccountSettingsFrame title="Hero Permissions" onBack={() => navigate('/account/switch')}>
        <ChildPermissions />
      </AccountSettingsFrame>
    </GuardianOnly>
  )
}
