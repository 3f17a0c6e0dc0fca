import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { Link, type LinkProps } from 'react-router'

/** A link to somebody, a group or a post. The quest edition has no such pages, and shows there only what the link says. */
export function CommunityLink({ to, onClick, ...props }: LinkProps) {
  return IS_QUEST_EDITION ? <span {...props} /> : <Link {...props} to={to} onClick={onClick} />
}
