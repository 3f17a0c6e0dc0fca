import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { use, useEffect, useEffectEvent, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import type { DashboardGroup } from '../group'
import { getLoss, getPlace, type PlaceInGroup } from './placeInGroup'

/** Follows the reader's place in the group of an open page: whoever loses it is told at once, and calls back for what he may read now. */
export function usePlaceInGroup(group: DashboardGroup | undefined, onChange: () => unknown) {
  const { t } = useTranslation('common', { keyPrefix: 'place_in_group' })
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const { showToast } = use(ToastContext)
  const known = useRef<{ whose: string; place: PlaceInGroup }>(undefined)
  const whose = group && currentUser ? `${group._id} ${currentUser._id}` : undefined
  const place = group && getPlace(group)

  const follow = useEffectEvent(() => {
    // Who has logged out has lost nothing.
    if (!whose || !place || getSessionToken() === null) return
    const before = known.current
    known.current = { whose, place }
    if (before?.whose !== whose || before.place === place) return
    onChange()
    refetchCurrentUser()
    const name = { group: group?.profile?.full_name, interpolation: { escapeValue: false } }
    // Who says that he won't come to an event knows it.
    const hasAnswered = group?.currentUserIsNotGoing || group?.currentUserIsInterested
    const loss = hasAnswered ? undefined : getLoss(before.place, place)
    if (loss === 'membership') showToast(t('membership_lost', 'You are no longer a member of {{group}}.', name), null, 10_000)
    if (loss === 'office') showToast(t('office_lost', 'You are no longer an administrator of {{group}}.', name), null, 10_000)
    if (loss === 'request') showToast(t('request_lost', 'Your request to join {{group}} has ended.', name), null, 10_000)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: when the place changes
  useEffect(() => follow(), [whose, place])
}
