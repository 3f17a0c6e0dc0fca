import { useCurrentUser } from 'qv-core/client/currentUser'
import { SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import type { ComponentProps } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button } from '../../dsc/button/Button'
import { ChatIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { Picture } from '../../dsc/image/Picture'
import { useModal } from '../../dsc/overlay/useModal'
import type { SocialPerson } from './connectAction'
import { ProfileLinks } from './ProfileLinks'
import './ProfileQuickView.css'
import { useMessagePerson } from './useCreateNewMessage'

type QuickProfile = ComponentProps<typeof ProfileLinks>['profile'] & {
  full_name?: string | null
  picture?: string | null
  coverPhoto?: string | null
  short_bio?: string | null
}

interface ProfileQuickViewProps {
  user?: SocialPerson & { profile?: QuickProfile | null }
  group?: { _id: string; profile?: QuickProfile | null } | null
}

/** A short profile of a person or group, shown in a modal. */
export default function ProfileQuickView({ user, group }: ProfileQuickViewProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.community' })
  const navigate = useNavigate()
  const { closeAllModals } = useModal()
  const { currentUser } = useCurrentUser()
  const { messagePerson, loading } = useMessagePerson()
  const profile = (group ?? user)?.profile
  const { full_name, picture, coverPhoto, short_bio } = profile ?? {}
  const canMessage = user && user._id !== currentUser?._id && user.socialActionsAllowed?.includes(SocialAction.Message)

  function showProfile() {
    closeAllModals()
    navigate(group ? `/g/${group._id}` : `/u/${user?._id}`)
  }
  return (
    <section className="profile-quick-view">
      <Picture url={coverPhoto || getDefaultCoverImage(full_name)} resolutions={[600, 1200, 1800]} disableLink />
      <div className="profile-quick-view-text">
        <Avatar name={full_name} picture={picture} size={96} isPerson={!group} />
        <h2 dir="auto">{full_name}</h2>
        {short_bio && <p dir="auto">{short_bio}</p>}
        <ProfileLinks profile={profile} />
        <div className="profile-quick-view-actions">
          {canMessage && (
            <Button icon={<ChatIcon />} loading={loading} onClick={() => messagePerson(user)}>
              {t('message', 'Message')}
            </Button>
          )}
          <Button variant="secondary" onClick={showProfile}>
            {group ? t('view_group_profile', 'View group') : t('view_profile', 'View profile')}
          </Button>
        </div>
      </div>
    </section>
  )
}
