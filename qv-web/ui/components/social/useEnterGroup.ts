import { useNavigate } from 'react-router'
import { useFailureToast } from '../generic/useFailureToast'
import { useSwitchGroup } from '../notification/useSwitchGroup'

/** Makes a group the active one and shows its dashboard. */
export function useEnterGroup(groupId: string) {
  const navigate = useNavigate()
  const switchGroup = useSwitchGroup()
  const sayFailure = useFailureToast()
  return () => switchGroup(groupId).then(() => navigate('/dashboard'), sayFailure)
}
