import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { Button } from '../../../dsc/button/Button'
import { type DashboardGroup, type Group, isDraftGroup } from '../group'
import { useGroupText } from '../groupText'
import './DashboardBanners.css'

interface DraftBannerProps {
  group: Group
  onEdit(): void
}

/** Reminds admins that the group isn't published yet, or that it is a template. */
export function DraftBanner({ group, onEdit }: DraftBannerProps) {
  const text = useGroupText(group)
  const isDraft = isDraftGroup(group)
  if (!isDraft && !group.isTemplate) return null
  return (
    <aside className="dashboard-banner">
      <strong>
        {isDraft
          ? text('draft_group', ['Only members can find this group', 'Only guests can find this event'])
          : text('template_banner', 'This group is a template')}
      </strong>
      <Button variant="secondary" size="small" onClick={onEdit}>
        {isDraft ? text('edit_and_publish', 'Edit and publish') : text('template_banner_action', 'Edit the template')}
      </Button>
    </aside>
  )
}

/** Tells users with an open request or invitation what they are waiting for. */
export function PendingRequestBanner({ group }: { group: DashboardGroup }) {
  const text = useGroupText(group)
  if (!group.groupActionsAllowed?.includes(GroupAction.CancelRequestJoinGroup)) return null
  return (
    <aside className="dashboard-banner">
      <strong>
        {group.currentUserMustConfirmEmail
          ? text('waits_for_email', 'You are invited. Open the link we sent to your email address to join.')
          : text('waits_for_admins', [
              "You have asked to join. We'll let you know as soon as an administrator has approved your request.",
              "You have asked to come. We'll let you know as soon as a host has approved your request.",
            ])}
      </strong>
    </aside>
  )
}
