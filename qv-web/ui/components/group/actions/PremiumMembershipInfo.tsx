import { useCurrentUser } from 'qv-core/client/currentUser'
import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { GlobeIcon, LockIcon } from '../../../dsc/icons'
import type { DashboardGroup } from '../group'
import './PremiumMembershipInfo.css'
import { canPurchase, feeOf, membershipOf } from './groupDashboardHelpers'
import { useGroupActions } from './useGroupActions'
import { useParentMembership } from './useParentMembership'

/** The price of a group's membership, with a link to buy or request the membership. */
export function PremiumMembershipInfo({ group }: { group: DashboardGroup }) {
  const { currentUser } = useCurrentUser()
  const { primaryActionAvailable, takeGroupActionForUser } = useGroupActions({ group })
  const { parent, step, takeParentStep } = useParentMembership(group)
  const { action } = primaryActionAvailable
  const product = membershipOf((step && parent) || group)
  if (!product) return null

  const fee = <strong>{feeOf(product)}</strong>
  const network = <Link to={`/g/${parent?._id}`}>{parent?.profile?.full_name}</Link>
  const link = (label: string, onClick: () => unknown = () => takeGroupActionForUser(currentUser?._id ?? '', action)) => (
    <button type="button" className="paywall-action" onClick={onClick}>
      {label}
    </button>
  )

  if (canPurchase(group) && action === GroupAction.RequestToPurchaseAccess) {
    return (
      <Notice isClosed>
        This group requires a subscription fee of {fee}.<br />
        Click {link('Request to join')} to get approval to subscribe
      </Notice>
    )
  }
  if (canPurchase(group) && (action === GroupAction.PurchaseAccess || action === GroupAction.ReactivateSubscription)) {
    return (
      <Notice>
        This group requires a subscription fee of {fee}.<br />
        Click {link('Subscribe')} to join.
      </Notice>
    )
  }
  if (step === 'buy') {
    return (
      <Notice>
        To join, this group requires a subscription to the {network} Network for a fee of {fee}. {link('Subscribe Here', takeParentStep)}
      </Notice>
    )
  }
  if (step === 'request') {
    return (
      <Notice isClosed>
        This group requires approval from the {network} Network and a subscription fee of {fee} before being able to join.{' '}
        {link('Request to join', takeParentStep)}
      </Notice>
    )
  }
  return null
}

const Notice = ({ isClosed = false, children }: { isClosed?: boolean; children: ReactNode }) => (
  <section className="paywall-info-container">
    {isClosed ? <LockIcon /> : <GlobeIcon />}
    <div className="paywall-info">
      <h3>Premium Membership Group</h3>
      <p>{children}</p>
    </div>
  </section>
)
