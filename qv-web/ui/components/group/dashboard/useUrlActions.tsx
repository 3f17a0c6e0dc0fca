import { useEffect, useEffectEvent } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { ConnectedAccountRefresh, ConnectedAccountSuccess, ManageMembership, TicketViewer } from '../../commerce/screens'
import { NotifyPanel } from '../../notification/screens'
import { MEMBERSHIP_MODAL_TYPE, SHOP_MODAL, TICKET_MODAL } from '../actions/modalOptions'
import { type Group, isMemberOrAdmin } from '../group'
import { useGroupText } from '../groupText'
import { getUrlActions, type UrlAction } from './urlActions'

/** Parameters that are removed once handled, or a reload would repeat them. */
const ONE_TIME_PARAMETERS = ['success', 'refresh', 'showNotifyPanel']

/** Opens what the URL's parameters ask for, once. */
export function useUrlActions(group: Group) {
  const [query, setQuery] = useSearchParams()
  const { newModal } = useModal()
  const navigate = useNavigate()
  const text = useGroupText(group)

  const handlers: Record<UrlAction, () => void> = {
    notifyPanel: () =>
      newModal(<NotifyPanel parentGroupId={group.parentGroup?._id} groupId={group._id} collectionType="GROUP" />, undefined, CENTERED),
    noPermission: () =>
      newModal(
        <p className="group-notice">
          {isMemberOrAdmin(group)
            ? text('content_gone', 'This no longer exists, or you have no access to it.')
            : text(
                'no_permission_dialogue_text',
                "You don't have permission to view the requested content. Request to join this group to gain access.",
              )}
        </p>,
        { className: 'no-min-height', sectionClassName: 'small-dialogue', onClose: () => navigate(`/g/${group._id}`, { replace: true }) },
      ),
    merchantAccount: () => newModal(<ConnectedAccountSuccess group={group} />),
    merchantAccountFailed: () => newModal(<ConnectedAccountRefresh />, undefined, CENTERED),
    tickets() {
      const orderId = query.get('orderId')
      newModal(<TicketViewer {...(orderId ? { orderId } : { groupId: group._id })} />, TICKET_MODAL)
    },
    subscription: () => newModal(<ManageMembership group={group} />, SHOP_MODAL, MEMBERSHIP_MODAL_TYPE),
  }

  const runActions = useEffectEvent(() => {
    for (const action of getUrlActions(query, group)) handlers[action]()
    if (ONE_TIME_PARAMETERS.some((name) => query.has(name)))
      setQuery(
        [...query].filter(([name]) => !ONE_TIME_PARAMETERS.includes(name)),
        { replace: true },
      )
  })
  useEffect(() => runActions(), [])
}
