import GuardianSettings from '../../components/questEdition/account/GuardianSettings'
import { GuardianPage } from './GuardianPage'

export default function GuardianSettingsPage() {
  return (
    <GuardianPage title="Account Settings">
      <GuardianSettings />
    </GuardianPage>
  )
}
