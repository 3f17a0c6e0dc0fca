import { useNavigate } from 'react-router'
import { useChange } from '../generic/useChange'
import { useSwitchGroup } from '../notification/useSwitchGroup'

/** Makes a group the active one and shows its dashboard. */
export function useEnterGroup(groupId: string) {
  const navigate = useNavigate()
  const switchGroup = useSwitchGroup()
  const [enter] = useChange(() => switchGroup(groupId).then(() => navigate('/dashboard')))
  return enter
}
