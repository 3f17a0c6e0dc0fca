import { useNotifyGroupsOfTargetMutation } from 'qv-core/graphql/card/generated/mutations'
import type { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { useListChildGroupsQuery } from 'qv-core/graphql/user/generated/queries'
import { useContext, useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { Toggle } from '../../dsc/input/Toggle'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { useModal } from '../../dsc/overlay/useModal'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useAction } from '../generic/useAction'
import './NotifyPanel.css'

const TOAST_DURATION = 19_000
/** The server's maximum page size. Further subgroups aren't listed, and "Select All" doesn't include them. */
const MAX_SUBGROUPS = 200

interface NotifyPanelProps {
  groupId?: string
  /** The group whose members and subgroups can be notified. */
  parentGroupId?: string
  /** The card that the notification is about. By default, it is about the group. */
  cardId?: string
  collectionType: Extract<Collection, 'GROUP' | 'CONTENT_CARD'>
}

/** Lets an admin notify the members of a group and its subgroups about a group or card. */
export default function NotifyPanel({ groupId, parentGroupId = groupId, cardId, collectionType }: NotifyPanelProps) {
  const { closeAllModals } = useModal()
  const { showToast } = useContext(ToastContext)
  const [notifyGroups] = useNotifyGroupsOfTargetMutation()
  const { data, loading, error, refetch } = useListChildGroupsQuery({
    variables: { _id: parentGroupId, limit: MAX_SUBGROUPS },
    skip: !parentGroupId,
  })
  const [groupIds, setGroupIds] = useState<readonly string[]>([])
  const [isAllSelected, setIsAllSelected] = useState(false)

  const group = data?.groupById
  const subgroups = group?.childGroups?.results ?? []
  const select = (id: string) => (isOn: boolean) => setGroupIds([...groupIds.filter((other) => other !== id), ...(isOn ? [id] : [])])

  function toggleAll() {
    const selectedParent = groupIds.filter((id) => id === group?._id)
    setGroupIds(isAllSelected ? selectedParent : [...selectedParent, ...subgroups.map(({ _id }) => _id)])
    setIsAllSelected(!isAllSelected)
  }

  const [send, { isRunning }] = useAction(async () => {
    const target = { id: cardId ?? groupId, collection: collectionType }
    await notifyGroups({ variables: { input: { groupIds: [...groupIds], target } } })
    closeAllModals()
    showToast('Notification sent!', null, TOAST_DURATION)
  })

  return (
    <CenterModalHeaderFooter
      className="notify-panel"
      title="Notify Membership"
      subtitle="This will send a system notification and email to all selected users"
      buttonText="Send"
      buttonDisabled={groupIds.length === 0 || isRunning}
      onClick={send}
    >
      <LoaderBar isLoading={loading || isRunning} />
      {error && !group && <LoadFailure error={error} retry={refetch} />}
      {group && (
        <NotifyPanelItem
          name={group.profile?.full_name}
          detail="Members"
          isOn={groupIds.includes(group._id)}
          onChange={select(group._id)}
        />
      )}
      <div className="notify-panel-more">
        <h4>Additional Members</h4>
        {subgroups.length > 0 && (
          <Button variant="quiet" size="small" onClick={toggleAll}>
            {isAllSelected ? 'Deselect All' : 'Select All'}
          </Button>
        )}
      </div>
      {subgroups.map(({ _id, profile }) => (
        <NotifyPanelItem key={_id} name={profile?.full_name} isOn={groupIds.includes(_id)} onChange={select(_id)} />
      ))}
      {group && subgroups.length === 0 && <EmptyState type="nocontent" declaration="No subgroups" />}
    </CenterModalHeaderFooter>
  )
}

interface NotifyPanelItemProps {
  name?: string | null
  detail?: string
  isOn: boolean
  onChange(isOn: boolean): void
}

const NotifyPanelItem = ({ name, detail, isOn, onChange }: NotifyPanelItemProps) => (
  <label className="notify-panel-item">
    <span>
      {name} {detail && <small>{detail}</small>}
    </span>
    <Toggle value={isOn} onChange={onChange} />
  </label>
)
