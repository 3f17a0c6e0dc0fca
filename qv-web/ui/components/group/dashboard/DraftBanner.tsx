import { Button } from '../../../dsc/button/Button'
import { type Group, isDraftGroup } from '../group'
import { useGroupText } from '../groupText'
import './DraftBanner.css'

interface DraftBannerProps {
  group: Group
  onEdit(): void
}

/** Reminds administrators that nobody finds the group yet, or that it is a pattern for others. */
export function DraftBanner({ group, onEdit }: DraftBannerProps) {
  const text = useGroupText(group)
  const isDraft = isDraftGroup(group)
  if (!isDraft && !group.isTemplate) return null
  return (
    <aside className="draft-banner">
      <strong>
        {isDraft
          ? text('draft_group', ['Only members find this group', 'Only guests find this event'])
          : text('template_banner', 'This group is a template')}
      </strong>
      <Button variant="secondary" size="small" onClick={onEdit}>
        {isDraft ? text('edit_and_publish', 'Edit and publish') : text('template_banner_action', 'Edit the template')}
      </Button>
    </aside>
  )
}
