import { useNavigate } from 'react-router'
import { useAction } from '../generic/useAction'
import { useSwitchGroup } from '../notification/useSwitchGroup'

/** Makes a group the active one and opens its dashboard. */
export function useOpenGroup(groupId: string) {
  const navigate = useNavigate()
  const switchGroup = useSwitchGroup()
  const [enter] = useAction(() => switchGroup(groupId).then(() => navigate('/dashboard')))
  return enter
}
