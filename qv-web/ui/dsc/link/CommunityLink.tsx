import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { Link, type LinkProps } from 'react-router'

/** A link to a person, group or post. The quest edition has no such pages, and shows only the link's text. */
export function CommunityLink({ to, onClick, ...props }: LinkProps) {
  return IS_QUEST_EDITION ? <span {...props} /> : <Link {...props} to={to} onClick={onClick} />
}
