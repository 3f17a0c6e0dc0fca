import { useCurrentUser } from 'qv-core/client/currentUser'
import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { CreditCardIcon } from '../../../dsc/icons'
import type { ParentStep } from '../actions/groupDashboardHelpers'
import { useGroupActions } from '../actions/useGroupActions'
import { useParentMembership } from '../actions/useParentMembership'
import { canUserViewGroup, type DashboardGroup } from '../group'
import { HeaderButton } from './HeaderButton'

/** The first that applies: what the group itself sells, or the network above it. */
const LABELS: readonly [label: string, action?: GroupAction, parentStep?: ParentStep][] = [
  ['Subscriptions', GroupAction.EditProducts],
  ['Member', GroupAction.ViewPurchasedProducts],
  ['Subscribe', GroupAction.PurchaseAccess, 'buy'],
  ['Request To Join', GroupAction.RequestToPurchaseAccess, 'request'],
  ['Member', GroupAction.ReactivateSubscription],
  ['Invite Pending', undefined, 'withdraw'],
]

const WAYS_IN = ['Subscribe', 'Request To Join']

export function GroupSubscriptionButton({ dashboardGroup }: { dashboardGroup: DashboardGroup }) {
  const { currentUser } = useCurrentUser()
  const { primaryActionAvailable, takeGroupActionForUser } = useGroupActions({ group: dashboardGroup })
  const { step, takeParentStep } = useParentMembership(dashboardGroup)
  const { action } = primaryActionAvailable
  const [label] = LABELS.find(([, own, parent]) => (own && own === action) || (parent && parent === step)) ?? []
  if (!label) return null
  return (
    <HeaderButton
      // Who can look around has the channels first.
      isMain={WAYS_IN.includes(label) && !canUserViewGroup(dashboardGroup)}
      icon={<CreditCardIcon />}
      aria-label={label}
      onClick={step ? takeParentStep : () => takeGroupActionForUser(currentUser?._id ?? '', action)}
    >
      {/* Who sells has the most buttons, and they stand in one row on a phone too. */}
      {action === GroupAction.EditProducts ? <span className="group-header-noun">{label}</span> : label}
    </HeaderButton>
  )
}
