import { PrivateWall } from '../../generic/PrivateWall'
import { useGroupText } from '../groupText'

/** Replaces a private group's content for non-members. */
export function LockedGroup() {
  const text = useGroupText(undefined)
  return <PrivateWall text={text('private_group', 'This group is private. Only its members can see what happens here.')} />
}
