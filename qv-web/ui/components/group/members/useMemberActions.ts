import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { GroupAction, GroupMembershipRole, UserType } from 'qv-core/graphql/generated/schemaTypes'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { useLetInMembersMutation } from 'qv-core/graphql/user/generated/mutations'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import type { MenuItem } from '../../../dsc/menu/menuItem'
import { useConfirmation } from '../../../dsc/overlay/useConfirmation'
import { useModal } from '../../../dsc/overlay/useModal'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useAction } from '../../generic/useAction'
import { useSocialMenu } from '../../social/useSocialMenu'
import { useGroupActions } from '../actions/useGroupActions'
import { type GroupDetails, isEventGroup, isHomeGroup } from '../group'
import { type GroupText, useGroupText } from '../groupText'
import type { MembershipChange, PagedList } from './membershipPages'
import { getRemovalNotes } from './removalNotes'
import { getRoleSteps, type RoleStep } from './roleSteps'

interface RoleEntry {
  id: string
  iconKey: string
  title: Parameters<GroupText>
  question: Parameters<GroupText>
}

const ROLE_ENTRIES: Record<RoleStep, RoleEntry> = {
  makeAdmin: {
    id: 'make-admin',
    iconKey: 'Make group admin',
    title: ['make_group_admin', ['Make group admin', 'Make host']],
    question: ['confirm_make_admin', ['Make {{profileName}} an admin of this group?', 'Make {{profileName}} a host of this event?']],
  },
  demote: {
    id: 'remove-as-admin',
    iconKey: 'Remove as admin',
    title: ['remove_as_admin', ['Remove as admin', 'Remove as host']],
    question: ['confirm_admin_removal', ['Remove {{profileName}} as an admin?', 'Remove {{profileName}} as a host?']],
  },
  remove: {
    id: 'remove-from-group',
    iconKey: 'Remove from group',
    title: ['remove_from_group', ['Remove from group', 'Remove from event']],
    question: ['confirm_group_removal', ['Remove {{profileName}} from this group?', 'Remove {{profileName}} from this event?']],
  },
  leave: {
    id: 'remove-from-group',
    iconKey: 'Leave group',
    title: ['leave_group', ['Leave group', 'Leave event']],
    question: ['confirm_leave', ['Do you want to leave this group?', 'Do you want to leave this event?']],
  },
}

const PAID_LEAVE: RoleEntry['question'] = [
  'confirm_paid_leave',
  'Do you want to leave this group? Your subscription ends with the month that you have already paid for.',
]

const FAMILY_REMOVAL: RoleEntry['question'] = [
  'confirm_family_removal',
  [
    "Remove {{profileName}} from this group? Their children will be removed from it as well. Pupils who signed up with their class code stay, but {{profileName}} can't open their accounts as long as they are members.",
    "Remove {{profileName}} from this event? Their children will be removed from it as well. Pupils who signed up with their class code stay, but {{profileName}} can't open their accounts as long as they are guests.",
  ],
]

/** What the viewer can do with the people of a group. Calls `refresh` after each change. */
export function useMemberActions(group: GroupDetails, refresh: (move?: MembershipChange) => void) {
  const { t } = useTranslation()
  const text = useGroupText(group)
  const confirm = useConfirmation({ className: 'member-question' })
  const { closeAllModals } = useModal()
  const { showToast } = use(ToastContext)
  const { currentUser } = useCurrentUser()
  const { addUserAsMember, addUserAsAdmin, demoteUserFromAdmin, removeUser } = useGroupActions({ group, refetchQueries: [] })
  const leave = useLeaveGroup(removeUser)
  const getSocialMenu = useSocialMenu()

  const changeRole = (change: (userId: string) => Promise<boolean>, to?: PagedList) => async (person: UserFragment) => {
    if (await change(person._id)) refresh({ person, to })
  }
  const handlers: Record<RoleStep, (person: UserFragment) => unknown> = {
    makeAdmin: changeRole(addUserAsAdmin, 'owners'),
    demote: changeRole(demoteUserFromAdmin, 'members'),
    remove: changeRole(removeUser),
    leave: ({ _id }) => leave(_id),
  }

  function questionFor(step: RoleStep, { type, profile }: UserFragment) {
    const isPaid = !isEventGroup(group) && group.groupActionsAllowed?.includes(GroupAction.ViewPurchasedProducts)
    const specialQuestion =
      (step === 'leave' && isPaid && PAID_LEAVE) || (step === 'remove' && type === UserType.Guardian && FAMILY_REMOVAL)
    const [key, english] = specialQuestion || ROLE_ENTRIES[step].question
    const profileName = profile?.full_name ?? ''
    const question = text(key, english, { profileName })
    return step === 'remove' ? `${question}\n\n${getRemovalNotes(group, text, profileName)}` : question
  }

  const [letInMembers] = useLetInMembersMutation()
  const [introduceAll] = useAction(() => letInMembers({ variables: { groupId: group._id } }).then(() => refresh()), {
    confirm: text('confirm_introduce_all', [
      'Do you know everyone here? They and the children in this group will be able to see what the others write.',
      'Do you know everyone here? They and the children at this event will be able to see what the others write.',
    ]),
    confirmLabel: text('introduce_all', 'Introduce everyone'),
  })

  return {
    introduceAll,
    /** Allows a member to have contact with the children in the group. */
    introduce(person: UserFragment) {
      const question = text(
        'confirm_introduce',
        ['Introduce {{profileName}} to the children in this group?', 'Introduce {{profileName}} to the children at this event?'],
        { profileName: person.profile?.full_name },
      )
      async function introduce() {
        if (await addUserAsMember(person._id)) refresh()
      }
      confirm(question, introduce, undefined, { confirm: text('introduce', 'Introduce') })
    },
    add(person: UserFragment & { roleForGroup?: GroupMembershipRole | null }) {
      const profileName = person.profile?.full_name
      async function add() {
        if (!(await addUserAsMember(person._id))) return
        refresh({ person, to: 'members' })
        // A person who had asked to join is a member at once. Others have to accept the invitation first.
        if (person.roleForGroup === GroupMembershipRole.None)
          showToast(text('person_invited', '{{profileName}} has been invited.', { profileName }), null, 5000)
      }
      confirm(`Are you sure you want to add ${profileName}?`, add, undefined, { confirm: t('common:global.verbs.add', 'Add') })
    },
    remove(person: UserFragment & { roleForGroup?: GroupMembershipRole | null }) {
      if (person._id === currentUser?._id) return showToast('Cannot remove yourself!', null, 5000)
      const isMember = person.roleForGroup === GroupMembershipRole.Member
      const question = isMember ? questionFor('remove', person) : `Are you sure you want to remove ${person.profile?.full_name}?`
      confirm(question, () => handlers.remove(person), undefined, {
        confirm: t('common:global.verbs.remove', 'Remove'),
      })
    },
    getMenu(person: UserFragment, role: GroupMembershipRole): MenuItem[] {
      const row = {
        isViewerAdmin: Boolean(group.currentUserIsAdmin),
        isOwnRow: person._id === currentUser?._id,
        isHomeGroup: isHomeGroup(group),
        role,
      }
      const roleEntries = getRoleSteps(row).map((step) => {
        const { id, iconKey, title } = ROLE_ENTRIES[step]
        return {
          id,
          iconKey,
          title: text(...title),
          onClick: () => confirm(questionFor(step, person), () => handlers[step](person), undefined, { confirm: text(...title) }),
        }
      })
      const viewProfile = {
        id: 'goto-profile',
        iconKey: 'member',
        title: t('common:imports.qvWeb.ui.components.community.view_profile', 'View profile'),
        to: `/u/${person._id}`,
        onClick: closeAllModals,
      }
      return [...roleEntries, viewProfile, ...getSocialMenu(person)]
    },
  }
}

export type MemberActions = ReturnType<typeof useMemberActions>

/** Leaves the group and opens the user's next one. Clears the cache, because it has data that a former member may no longer see. */
function useLeaveGroup(removeUser: (userId: string) => Promise<boolean>) {
  const client = useApolloClient()
  const navigate = useNavigate()
  const { closeAllModals } = useModal()
  return async (userId: string) => {
    if (!(await removeUser(userId))) return
    closeAllModals()
    await client.resetStore()
    navigate('/dashboard')
  }
}
