import { useCurrentUser } from 'qv-core/client/currentUser'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { GuardianFeatureSet } from '../../account/childFeatures'
import { isChild, isEphemeralUser } from '../../account/userKinds'
import { ClassCodeLockedDoor, LockedDoor } from '../screens'
import { TamberlyLoader } from '../TamberlyLoader'
import { KEEP_HERO } from './useClassCodeDoor'

interface GuardianOnlyProps {
  /** Where children switch by themselves if their guardian lets them. A guest looks around there too. */
  canSiblingsSwitch?: boolean
  children: ReactNode
}

/** Whoever types the address of a guardian's page without being one stands before a door. */
export function GuardianOnly({ canSiblingsSwitch = false, children }: GuardianOnlyProps) {
  const { currentUser } = useCurrentUser()
  const navigate = useNavigate()
  if (!currentUser) return <TamberlyLoader />
  const mayPass = canSiblingsSwitch && currentUser.guardianAccount?.featureSets?.includes(GuardianFeatureSet.AllowChildrenAccountSwitching)
  const goBack = () => navigate('/my-quests')
  if (isChild(currentUser) && !mayPass) return <LockedDoor successCallback={() => location.reload()} onCancel={goBack} />
  if (!isEphemeralUser(currentUser) || canSiblingsSwitch) return children
  return <ClassCodeLockedDoor isEphemeral isVerifying handleRedirect={() => navigate(KEEP_HERO)} onCancel={goBack} />
}
