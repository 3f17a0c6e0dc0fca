import { UserType } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { CameraIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useFileUpload } from '../../dsc/upload/useFileUpload'
import { useAction } from '../generic/useAction'
import './ProfilePhoto.css'

const SIZE = 104

export const ProfilePhoto = ({ person: { type, profile } }: { person: UserFragment }) => (
  <Avatar name={profile?.full_name} picture={profile?.picture} size={SIZE} isPerson={type !== UserType.Group} />
)

/** The user's own picture. A click changes it. */
export function OwnProfilePhoto({ person }: { person: UserFragment }) {
  const { t } = useTranslation()
  const { showToast } = use(ToastContext)
  const [updateUser] = useUpdateUserMutation()
  const [change, { isRunning }] = useAction((picture: string) => updateUser({ variables: { _id: person._id, picture } }))
  const { handleFileSelect, isLoading } = useFileUpload({
    onUpload: change,
    onError: ({ message }) => showToast(message, null, 6000),
  })
  const isBusy = isRunning || isLoading
  const label = t('common:imports.qvWeb.ui.components.profile.profileHeader.change_photo', 'Change Photo')
  return (
    <button
      type="button"
      className="own-profile-photo"
      title={label}
      aria-label={label}
      aria-busy={isBusy}
      disabled={isBusy}
      onClick={handleFileSelect}
    >
      <ProfilePhoto person={person} />
      <span>
        <CameraIcon size={18} />
      </span>
    </button>
  )
}
