import { useCurrentUser } from 'qv-core/client/currentUser'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { GuardianFeatureSet } from '../../account/childFeatures'
import { isChild, isEphemeralUser } from '../../account/userKinds'
import { ClassCodeLockedDoor, LockedDoor } from '../screens'
import { TamberlyLoader } from '../TamberlyLoader'
import { KEEP_HERO } from './useClassCodeDoor'

interface GuardianOnlyProps {
  /** Also lets in guests, and children whose guardian allows them to switch accounts. */
  canSiblingsSwitch?: boolean
  children: ReactNode
}

/** Shows its content only to guardians. Children and guests see a locked door instead. */
export function GuardianOnly({ canSiblingsSwitch = false, children }: GuardianOnlyProps) {
  const { currentUser } = useCurrentUser()
  const navigate = useNavigate()
  if (!currentUser) return <TamberlyLoader />
  const canSwitch =
    canSiblingsSwitch && currentUser.guardianAccount?.featureSets?.includes(GuardianFeatureSet.AllowChildrenAccountSwitching)
  const goBack = () => navigate('/my-quests')
  if (isChild(currentUser) && !canSwitch) return <LockedDoor successCallback={() => location.reload()} onCancel={goBack} />
  if (!isEphemeralUser(currentUser) || canSiblingsSwitch) return children
  return <ClassCodeLockedDoor isEphemeral isVerifying handleRedirect={() => navigate(KEEP_HERO)} onCancel={goBack} />
}
