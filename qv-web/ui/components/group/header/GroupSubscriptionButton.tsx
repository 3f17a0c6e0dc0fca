import { useCurrentUser } from 'qv-core/client/currentUser'
import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { CreditCardIcon } from '../../../dsc/icons'
import type { ParentStep } from '../actions/groupDashboardHelpers'
import { useGroupActions } from '../actions/useGroupActions'
import { useParentMembership } from '../actions/useParentMembership'
import { canUserViewGroup, type DashboardGroup } from '../group'
import { HeaderButton } from './HeaderButton'

/** Labels by priority, for what the group itself or its parent network sells. */
const LABELS: readonly [label: string, action?: GroupAction, parentStep?: ParentStep][] = [
  ['Subscriptions', GroupAction.EditProducts],
  ['Member', GroupAction.ViewPurchasedProducts],
  ['Subscribe', GroupAction.PurchaseAccess, 'buy'],
  ['Request To Join', GroupAction.RequestToPurchaseAccess, 'request'],
  ['Member', GroupAction.ReactivateSubscription],
  ['Invite Pending', undefined, 'withdraw'],
]

const JOIN_LABELS = ['Subscribe', 'Request To Join']

export function GroupSubscriptionButton({ dashboardGroup }: { dashboardGroup: DashboardGroup }) {
  const { currentUser } = useCurrentUser()
  const { primaryActionAvailable, takeGroupActionForUser } = useGroupActions({ group: dashboardGroup })
  const { step, takeParentStep } = useParentMembership(dashboardGroup)
  const { action } = primaryActionAvailable
  const [label] =
    LABELS.find(([, groupAction, parentStep]) => (groupAction && groupAction === action) || (parentStep && parentStep === step)) ?? []
  if (!label) return null
  return (
    <HeaderButton
      // For users who can view the group, the channels are the main action.
      isMain={JOIN_LABELS.includes(label) && !canUserViewGroup(dashboardGroup)}
      icon={<CreditCardIcon />}
      aria-label={label}
      onClick={step ? takeParentStep : () => takeGroupActionForUser(currentUser?._id ?? '', action)}
    >
      {/* Admins who sell memberships have the most buttons. On a phone, this one hides its text so that all fit into one row. */}
      {action === GroupAction.EditProducts ? <span className="group-header-noun">{label}</span> : label}
    </HeaderButton>
  )
}
