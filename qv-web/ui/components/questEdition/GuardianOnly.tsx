import { useCurrentUser } from 'qv-core/client/currentUser'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { GuardianFeatureSet } from '../account/childFeatures'
import { isChild } from '../account/userKinds'
import { LockedDoor } from './screens'
import { TamberlyLoader } from './TamberlyLoader'

interface GuardianOnlyProps {
  /** A child may pass where the guardian lets the children switch by themselves. */
  siblingsMaySwitch?: boolean
  children: ReactNode
}

/** A child who types the address of a guardian's page stands before the door. */
export function GuardianOnly({ siblingsMaySwitch = false, children }: GuardianOnlyProps) {
  const { currentUser } = useCurrentUser()
  const navigate = useNavigate()
  if (!currentUser) return <TamberlyLoader />
  const mayPass = siblingsMaySwitch && currentUser.guardianAccount?.featureSets?.includes(GuardianFeatureSet.AllowChildrenAccountSwitching)
  if (!isChild(currentUser) || mayPass) return children
  return <LockedDoor successCallback={() => undefined} onCancel={() => navigate('/my-quests')} />
}
