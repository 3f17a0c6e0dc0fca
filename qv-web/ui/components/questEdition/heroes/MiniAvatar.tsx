import { useCurrentUser } from 'qv-core/client/currentUser'
import { HeroAvatar } from './HeroAvatar'
import { type HeroLook, parseAvatar } from './heroes'

/** A hero's head and shoulders in a circle. */
export const MiniAvatar = ({ avatar, skinTone, className = '' }: HeroLook & { className?: string }) => (
  <span className={`mini-avatar ${className}`.trimEnd()}>
    <HeroAvatar className="mini-avatar-avatar" avatar={avatar} colors={{ skinTone }} />
  </span>
)

export default function CurrentUserMiniAvatar({ circleClass }: { circleClass?: string }) {
  const { currentUser } = useCurrentUser()
  return <MiniAvatar {...parseAvatar(currentUser?.profile?.avatar)} className={circleClass} />
}
