import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAddUserToGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { useNavigate } from 'react-router'
import { useModal } from '../../../dsc/overlay/useModal'
import { useAction } from '../../generic/useAction'
import type { DashboardGroup } from '../group'
import { getParentStep } from './groupDashboardHelpers'
import { JoinConfirmationDialog } from './JoinConfirmationDialog'
import { MembershipPurchase } from './MembershipPurchase'
import { SHOP_MODAL } from './modalOptions'

/** The network whose membership a group requires, and the viewer's next step to get it. */
export function useParentMembership(group: DashboardGroup) {
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const navigate = useNavigate()
  const [addUserToGroup] = useAddUserToGroupMutation({ refetchQueries: ['GroupDashboard'] })
  const [changeMembership] = useAction((variables: Parameters<typeof addUserToGroup>[0]['variables']) => addUserToGroup({ variables }))
  const parent = group.parentSubscriptions?.[0]
  const step = getParentStep(group, parent)

  function takeParentStep() {
    if (!parent) return
    if (step === 'buy') return newModal(<MembershipPurchase group={parent} />, SHOP_MODAL)
    if (!currentUser) return navigate(`/join?returnTo=/g/${group._id}`)
    const membership = { groupId: parent._id, userId: currentUser._id }
    const confirmRequest = (remove?: true) => () => changeMembership({ ...membership, remove })
    newModal(
      <JoinConfirmationDialog
        parentSubscriptionGroup={parent}
        isRequestingToJoin={step === 'request'}
        handleRequestTojoin={confirmRequest()}
        handleCancelRequestToJoin={confirmRequest(true)}
      />,
      { hideButton: true, className: 'subs-parent-group-confirmation' },
    )
  }
  return { parent, step, takeParentStep }
}
