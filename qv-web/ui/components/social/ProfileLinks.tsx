import { ExternalLinkIcon } from '../../dsc/icons'
import { Icon } from '../../dsc/icons/Icon'
import { SmartLink } from '../../dsc/link/SmartLink'
import './ProfileLinks.css'
import { getSocialPages } from './socialPages'

const ICON_PATHS: Record<ReturnType<typeof getSocialPages>[number]['name'], string> = {
  Facebook: 'M16.5 4.5h-2A3.5 3.5 0 0 0 11 8v12.5M7.5 12h8',
  Twitter: 'M5 4.5 19 19.5M18.5 4.5l-13 15',
  Instagram:
    'M8 4h8a4 4 0 0 1 4 4v8a4 4 0 0 1-4 4H8a4 4 0 0 1-4-4V8a4 4 0 0 1 4-4zM12 15.4a3.4 3.4 0 1 0 0-6.8 3.4 3.4 0 0 0 0 6.8zM16.6 7.4h.01',
  LinkedIn: 'M6.5 10v9M6.5 6h.01M11 19v-9M11 14a3.5 3.5 0 0 1 7 0v5',
}

type LinkedProfile = Parameters<typeof getSocialPages>[0] & { website?: string | null }

/** The website and social profiles of a person or group. */
export function ProfileLinks({ profile }: { profile: LinkedProfile | null | undefined }) {
  const pages = getSocialPages(profile)
  const website = profile?.website
  if (!website && pages.length === 0) return null
  return (
    <div className="profile-links">
      {website && (
        <SmartLink to={website} className="profile-website">
          <ExternalLinkIcon size={14} />
          <span>{website}</span>
        </SmartLink>
      )}
      {pages.map(({ name, to }) => (
        <SmartLink key={name} to={to} className="profile-social-link" aria-label={name} title={name}>
          <Icon d={ICON_PATHS[name]} size={16} />
        </SmartLink>
      ))}
    </div>
  )
}
