import { useUpdateUserRoleForUrlMutation } from 'qv-core/graphql/user/generated/mutations'
import type { ListMembersQuery } from 'qv-core/graphql/user/generated/queries'
import { ROLE_ADMIN, ROLE_NONE } from 'qv-core/utilities/roles'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../../dsc/button/IconButton'
import { CloseIcon, PlusIcon } from '../../../../dsc/icons'
import { Avatar } from '../../../../dsc/image/Avatar'
import { useConfirmation } from '../../../../dsc/overlay/useConfirmation'
import { useFailureToast } from '../../../generic/useFailureToast'
import { type CustomRole, CustomRoleInput } from './CustomRoleInput'

interface EditScreenCustomRoleProps {
  member: NonNullable<ListMembersQuery['listMembers']>[number]
  url: string
  customRoleOptions: readonly CustomRole[]
  showCustomRoles?: boolean
}

const TEXTS = { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.editScreenCustomRole' }

/** One member, who becomes an administrator of the card or is one no longer. */
export function EditScreenCustomRole({ member, url, customRoleOptions, showCustomRoles }: EditScreenCustomRoleProps) {
  const { t } = useTranslation('common', TEXTS)
  const confirm = useConfirmation()
  const sayFailure = useFailureToast()
  const [updateRole, { loading }] = useUpdateUserRoleForUrlMutation()
  const { full_name: name, short_bio, picture, loggedInUserConnectionStatus } = member.profile ?? {}
  const isAdmin = member.roles?.roleOf?.role === ROLE_ADMIN
  const names = { userName: name ?? '' }

  const setRole = (role: typeof ROLE_ADMIN | typeof ROLE_NONE) =>
    updateRole({ variables: { url, userId: member._id, role } }).catch(sayFailure)

  function remove() {
    if (loggedInUserConnectionStatus === 'isLoggedInUser') {
      return alert(t('unable_to_remove_yourself', "You can't take away your own role."))
    }
    confirm(t('confirmations.remove_user', { defaultValue: 'Shall {{userName}} no longer be an admin?', ...names }), () =>
      setRole(ROLE_NONE),
    )
  }
  const add = () =>
    confirm(t('confirmations.add_user', { defaultValue: 'Make {{userName}} an admin?', ...names }), () => setRole(ROLE_ADMIN))

  return (
    <li className="member-role">
      <div>
        <Avatar name={name} picture={picture} />
        <p>
          <strong>{name || t('anonymous', 'Somebody')}</strong>
          {!isAdmin && ` • ${t('unassigned', 'Not an admin')}`}
          <br />
          {short_bio}
        </p>
        {isAdmin ? (
          <IconButton label={t('remove', { defaultValue: 'Remove {{userName}}', ...names })} loading={loading} onClick={remove}>
            <CloseIcon />
          </IconButton>
        ) : (
          <IconButton variant="secondary" label={t('add', { defaultValue: 'Add {{userName}}', ...names })} loading={loading} onClick={add}>
            <PlusIcon />
          </IconButton>
        )}
      </div>
      {showCustomRoles && isAdmin && <CustomRoleInput member={member} url={url} roles={customRoleOptions} />}
    </li>
  )
}
