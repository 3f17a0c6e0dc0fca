import { Link } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { GlobeIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../../dsc/image/gradientBackground'
import { useModal } from '../../../dsc/overlay/useModal'
import './JoinConfirmationDialog.css'
import { describeLevel } from '../group'
import { feeOf, membershipOf, type ParentNetwork, priceOf } from './groupDashboardHelpers'

interface JoinConfirmationDialogProps {
  parentSubscriptionGroup: ParentNetwork
  className?: string
  handleRequestTojoin?(): void
  handleCancelRequestToJoin?(): void
  /** False when the viewer withdraws their request. */
  isRequestingToJoin?: boolean
}

/** Asks for confirmation before the viewer requests to join the parent network, or withdraws that request. */
export function JoinConfirmationDialog(props: JoinConfirmationDialogProps) {
  const { parentSubscriptionGroup: parent, className = '', isRequestingToJoin = true } = props
  const { closeModal } = useModal()
  const { full_name, picture, coverPhoto } = parent.profile ?? {}
  const product = membershipOf(parent)

  function confirm() {
    const handle = isRequestingToJoin ? props.handleRequestTojoin : props.handleCancelRequestToJoin
    handle?.()
    closeModal()
  }

  return (
    <section role="alert" className={`confirmation join-confirmation ${className}`.trimEnd()}>
      <header>
        <h3>{isRequestingToJoin ? 'Request To Join' : 'Pending Invite'}</h3>
        <p className="old-total">Membership fee:&nbsp;{priceOf(product)}</p>
      </header>
      <div className="join-confirmation-group" style={getGradientBackgroundStyle(coverPhoto || getDefaultCoverImage(full_name), 0.45, 0.6)}>
        <Avatar name={full_name} picture={picture} size={64} isPerson={false} />
        <div>
          <small>
            <GlobeIcon size={14} /> {describeLevel(parent)}
          </small>
          <strong>{product?.name}</strong>
          <span>{full_name}</span>
        </div>
      </div>
      <p>
        This group requires approval from the{' '}
        <Link to={`/g/${parent._id}`} onClick={closeModal}>
          {full_name}
        </Link>{' '}
        Network and a subscription fee of <strong>{isRequestingToJoin ? feeOf(product) : priceOf(product)}</strong>
        {isRequestingToJoin
          ? ' before being able to join.'
          : ' before being able to join. Are you sure you want to cancel your request to join?'}
      </p>
      <footer className="confirmation-buttons">
        <Button variant="secondary" className="subs-parent-group-confirmation-btn-cancel" onClick={closeModal}>
          Cancel
        </Button>
        <Button className="subs-parent-group-confirmation-btn-approve" onClick={confirm}>
          {isRequestingToJoin ? 'Request To Join' : 'Cancel Request to Join'}
        </Button>
      </footer>
    </section>
  )
}
