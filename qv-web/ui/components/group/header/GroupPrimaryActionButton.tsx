import type { CurrentUser } from 'qv-core/client/currentUser'
import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { PrimaryAction } from '../actions/primaryAction'
import { HeaderButton } from './HeaderButton'

/** Actions that `GroupSubscriptionButton` offers instead. */
const SUBSCRIPTION_ACTIONS: readonly unknown[] = [
  GroupAction.ViewPurchasedProducts,
  GroupAction.PurchaseAccess,
  GroupAction.RequestToPurchaseAccess,
  GroupAction.ReactivateSubscription,
]

interface GroupPrimaryActionButtonProps {
  user: CurrentUser
  primaryActionAvailable: PrimaryAction
  takeGroupActionForUser(userId: string, action: GroupAction | null): void
}

/** The button for joining a group. */
export function GroupPrimaryActionButton(props: GroupPrimaryActionButtonProps) {
  const { label, action } = props.primaryActionAvailable
  if (!label || SUBSCRIPTION_ACTIONS.includes(action)) return null
  return (
    <HeaderButton
      isMain
      disabled={action === GroupAction.CancelRequestJoinGroup}
      onClick={() => props.takeGroupActionForUser(props.user._id, action)}
    >
      {label}
    </HeaderButton>
  )
}
