import { AccountStatus } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../dsc/image/gradientBackground'
import { CountryFlag } from '../generic/countries'
import { ProfileLinks } from '../social/ProfileLinks'
import '../../dsc/style/coverHeader.css'
import './ProfileHeader.css'

interface ProfileHeaderProps {
  person: UserFragment
  photo: ReactNode
  /** The action buttons. */
  children: ReactNode
}

/** The person's name and details on their cover picture. */
export function ProfileHeader({ person: { profile, isAnonymous, accountStatus }, photo, children }: ProfileHeaderProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.profileHeader' })
  const { full_name, coverPhoto, country, organization, short_bio } = profile ?? {}
  return (
    <header className="profile-header" style={getGradientBackgroundStyle(coverPhoto || getDefaultCoverImage(full_name), 0.5, 0.72)}>
      <div className="cover-header-content">
        <div className="cover-header-identity">
          {photo}
          <div className="cover-header-text">
            <h1 dir="auto">
              {full_name}
              <CountryFlag countryCode={country} customClass="profile-header-flag" />
            </h1>
            {isAnonymous && <span className="profile-header-tag">{t('anonymous_tag', 'Anonymous')}</span>}
            {accountStatus === AccountStatus.Inactive && (
              <span className="profile-header-tag">{t('closed_tag', 'Account deactivated')}</span>
            )}
            {organization?.name && <p className="profile-header-organization">{organization.name}</p>}
            {short_bio && <p dir="auto">{short_bio}</p>}
            <ProfileLinks profile={profile} />
          </div>
        </div>
        <div className="profile-header-actions">{children}</div>
      </div>
    </header>
  )
}
