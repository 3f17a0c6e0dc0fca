import { useUpdateUserRoleForUrlMutation } from 'qv-core/graphql/user/generated/mutations'
import type { ListMembersQuery } from 'qv-core/graphql/user/generated/queries'
import { ROLE_ADMIN, ROLE_NONE } from 'qv-core/utilities/roles'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../../dsc/button/IconButton'
import { CloseIcon, PlusIcon } from '../../../../dsc/icons'
import { Row } from '../../../../dsc/list/Row'
import { useAction } from '../../../generic/useAction'
import { type CustomRole, CustomRoleInput } from './CustomRoleInput'

interface EditScreenCustomRoleProps {
  member: NonNullable<ListMembersQuery['listMembers']>[number]
  url: string
  customRoleOptions: readonly CustomRole[]
  showCustomRoles?: boolean
}

const TEXTS = { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.editScreenCustomRole' }

/** A member, with a button that makes them an admin of the card or removes that role. */
export function EditScreenCustomRole({ member, url, customRoleOptions, showCustomRoles }: EditScreenCustomRoleProps) {
  const { t } = useTranslation('common', TEXTS)
  const [updateRole] = useUpdateUserRoleForUrlMutation()
  const { full_name: name, short_bio, picture, loggedInUserConnectionStatus } = member.profile ?? {}
  const isAdmin = member.roles?.roleOf?.role === ROLE_ADMIN
  const names = { userName: name ?? '' }

  const [add, adding] = useAction(() => updateRole({ variables: { url, userId: member._id, role: ROLE_ADMIN } }), {
    confirm: t('confirmations.add_user', { defaultValue: 'Make {{userName}} an admin?', ...names }),
    confirmLabel: t('confirmations.make_admin', 'Make admin'),
  })
  const [remove, removing] = useAction(() => updateRole({ variables: { url, userId: member._id, role: ROLE_NONE } }), {
    confirm: t('confirmations.remove_user', { defaultValue: 'Remove {{userName}} as an admin?', ...names }),
    confirmLabel: t('common:global.verbs.remove', 'Remove'),
  })
  function handleRemove() {
    if (loggedInUserConnectionStatus !== 'isLoggedInUser') return remove()
    alert(t('unable_to_remove_yourself', "You can't remove your own role."))
  }

  return (
    <li className="member-role">
      <Row
        avatar={{ name, picture }}
        end={
          isAdmin ? (
            <IconButton
              label={t('remove', { defaultValue: 'Remove {{userName}}', ...names })}
              loading={removing.isRunning}
              onClick={handleRemove}
            >
              <CloseIcon />
            </IconButton>
          ) : (
            <IconButton
              variant="secondary"
              label={t('add', { defaultValue: 'Add {{userName}}', ...names })}
              loading={adding.isRunning}
              onClick={add}
            >
              <PlusIcon />
            </IconButton>
          )
        }
      >
        <strong dir="auto">
          {name || t('anonymous', 'Somebody')} {!isAdmin && <small>{t('unassigned', 'Not an admin')}</small>}
        </strong>
        <small dir="auto">{short_bio}</small>
      </Row>
      {showCustomRoles && isAdmin && <CustomRoleInput member={member} url={url} roles={customRoleOptions} />}
    </li>
  )
}
