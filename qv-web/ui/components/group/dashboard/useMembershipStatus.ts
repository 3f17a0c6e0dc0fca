import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { use, useEffect, useEffectEvent, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import type { DashboardGroup } from '../group'
import { getLostStatus, getMembershipStatus, type MembershipStatus } from './membershipStatus'

/** Tells the viewer when they lose their membership or role in the open group, and calls `onChange` to refetch what they may see now. */
export function useMembershipStatus(group: DashboardGroup | undefined, onChange: () => unknown) {
  const { t } = useTranslation('common', { keyPrefix: 'place_in_group' })
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const { showToast } = use(ToastContext)
  const previous = useRef<{ groupAndUser: string; status: MembershipStatus }>(undefined)
  const groupAndUser = group && currentUser ? `${group._id} ${currentUser._id}` : undefined
  const status = group && getMembershipStatus(group)

  const compareStatus = useEffectEvent(() => {
    // Logging out doesn't end a membership.
    if (!groupAndUser || !status || getSessionToken() === null) return
    const before = previous.current
    previous.current = { groupAndUser, status }
    if (before?.groupAndUser !== groupAndUser || before.status === status) return
    onChange()
    refetchCurrentUser()
    const name = { group: group?.profile?.full_name, interpolation: { escapeValue: false } }
    // A user who has just changed their RSVP needs no message.
    const hasResponded = group?.currentUserIsNotGoing || group?.currentUserIsInterested
    const loss = hasResponded ? undefined : getLostStatus(before.status, status)
    if (loss === 'membership') showToast(t('membership_lost', 'You are no longer a member of {{group}}.', name), null, 10_000)
    if (loss === 'adminRole') showToast(t('office_lost', 'You are no longer an administrator of {{group}}.', name), null, 10_000)
    if (loss === 'request') showToast(t('request_lost', 'Your request to join {{group}} is no longer pending.', name), null, 10_000)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the membership changes
  useEffect(() => compareStatus(), [groupAndUser, status])
}
