import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useUpdateCustomUserRoleForUrlMutation } from 'qv-core/graphql/user/generated/mutations'
import type { ListMembersQuery } from 'qv-core/graphql/user/generated/queries'
import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { EditScreenTagSelect } from '../../../../dsc/select/EditScreenTagSelect'
import { useChange } from '../../../generic/useChange'

export interface CustomRole {
  name?: string | null
  url?: string | null
  color?: string | null
}

interface CustomRoleInputProps {
  member: NonNullable<ListMembersQuery['listMembers']>[number]
  /** Of the card that has the roles. */
  url: string
  roles: readonly CustomRole[]
}

/** The roles that somebody has of those which a card has named itself. */
export function CustomRoleInput({ member, url, roles }: CustomRoleInputProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.editScreenCustomRole' })
  const [updateRole] = useUpdateCustomUserRoleForUrlMutation()
  const [updateCard] = useUpdateCardMutation()
  const held = compact((member.roles?.customRolesOf ?? []).map((each) => each?.role))

  const [give] = useChange((role: string) => updateRole({ variables: { url, userId: member._id, role } }), {
    question: (role) => t('confirmations.add_role', { defaultValue: 'Give the role “{{role}}”?', role }),
    answer: t('confirmations.give', 'Give'),
  })
  const [takeAway] = useChange((role: string) => updateRole({ variables: { url, userId: member._id, role, remove: true } }), {
    question: (role) => t('confirmations.remove_role', { defaultValue: 'Take away the role “{{role}}”?', role }),
    answer: t('confirmations.take_away', 'Take away'),
  })
  const [addRole] = useChange((role: CustomRole) => {
    const before = { customRoles: roles.map((each) => ({ name: each.name, url: each.url, color: each.color })) }
    return updateCard({ variables: { cardUrl: url, customRoles: [...before.customRoles, role], before } })
  })

  function createRole() {
    const name = prompt(t('create_role.name', 'What is the role called?'))
    const address = name && prompt(t('create_role.url', 'Which word is used for it in links?'))
    if (!address) return
    const color = prompt(`${t('create_role.color', 'Which colour does it have?')} (#ffffff)`) ?? ''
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
      selected={compact(roles.map((role) => role.url)).filter((role) => held.includes(role))}
      handleAddToList={(_target, role) => give(role)}
      handleRemoveFromList={(_target, role) => takeAway(role)}
    />
  )
}
