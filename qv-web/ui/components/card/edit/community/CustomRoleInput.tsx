import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useUpdateCustomUserRoleForUrlMutation } from 'qv-core/graphql/user/generated/mutations'
import type { ListMembersQuery } from 'qv-core/graphql/user/generated/queries'
import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { EditScreenTagSelect } from '../../../../dsc/select/EditScreenTagSelect'
import { useAction } from '../../../generic/useAction'

export interface CustomRole {
  name?: string | null
  url?: string | null
  color?: string | null
}

interface CustomRoleInputProps {
  member: NonNullable<ListMembersQuery['listMembers']>[number]
  /** URL of the card that defines the roles. */
  url: string
  roles: readonly CustomRole[]
}

/** Assigns the custom roles that the card defines to a member. */
export function CustomRoleInput({ member, url, roles }: CustomRoleInputProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.editScreenCustomRole' })
  const [updateRole] = useUpdateCustomUserRoleForUrlMutation()
  const [updateCard] = useUpdateCardMutation()
  const assignedRoles = compact((member.roles?.customRolesOf ?? []).map((each) => each?.role))

  const [assignRole] = useAction((role: string) => updateRole({ variables: { url, userId: member._id, role } }), {
    confirm: (role) => t('confirmations.add_role', { defaultValue: 'Assign the role “{{role}}”?', role }),
    confirmLabel: t('confirmations.give', 'Give'),
  })
  const [removeRole] = useAction((role: string) => updateRole({ variables: { url, userId: member._id, role, remove: true } }), {
    confirm: (role) => t('confirmations.remove_role', { defaultValue: 'Remove the role “{{role}}”?', role }),
    confirmLabel: t('confirmations.take_away', 'Remove'),
  })
  const [addRole] = useAction((role: CustomRole) => {
    const before = { customRoles: roles.map((each) => ({ name: each.name, url: each.url, color: each.color })) }
    return updateCard({ variables: { cardUrl: url, customRoles: [...before.customRoles, role], before } })
  })

  function createRole() {
    const name = prompt(t('create_role.name', 'What should the role be called?'))
    const address = name && prompt(t('create_role.url', 'What short name should links use for it?'))
    if (!address) return
    const color = prompt(`${t('create_role.color', 'Which colour should it have?')} (#ffffff)`) ?? ''
    addRole({ name, url: address, color })
  }

  return (
    <EditScreenTagSelect
      target="customUserRole"
      placeholder={t('roles_placeholder', 'Roles')}
      options={[
        ...roles.map((role) => ({ text: role.name ?? '', value: role.url ?? '', color: role.color ?? undefined })),
        { text: t('create_new_role', 'New role'), value: '-create-new-', onClick: createRole },
      ]}
      selected={compact(roles.map((role) => role.url)).filter((role) => assignedRoles.includes(role))}
      handleAddToList={(_target, role) => assignRole(role)}
      handleRemoveFromList={(_target, role) => removeRole(role)}
    />
  )
}
