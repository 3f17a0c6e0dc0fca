import ChildPermissions from '../../components/questEdition/account/ChildPermissions'
import { GuardianPage } from './GuardianPage'

export default function ChildPermissionsPage() {
  return (
    <GuardianPage title="Hero Permissions">
      <ChildPermissions />
    </GuardianPage>
  )
}
