import { Link } from 'react-router'
import { Avatar } from '../../dsc/image/Avatar'
import type { Book } from '../shelf/libraryCards'
import { BackButton } from './BackButton'
import { ChannelsButton } from './ChannelsButton'
import './ChannelNavBar.css'

/** Links from a group's book back to the group. */
export function ChannelNavBar({ book: { subtype, reference } }: { book: Book }) {
  const group = reference?.groupSource
  if (!group) return null
  const { full_name: name, picture, coverPhoto } = group.profile ?? {}
  return (
    <div className="channel-nav-bar">
      <BackButton />
      <Link to={`/g/${group._id}`}>
        <Avatar name={name} picture={picture || coverPhoto} size={32} isPerson={false} />
        <span>
          <small>Group</small>
          <strong dir="auto">{name}</strong>
        </span>
      </Link>
      {subtype === 'DIRECTORY' && <ChannelsButton groupId={group._id} />}
    </div>
  )
}
