import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { MoreIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import type { DashboardGroup } from '../group'
import { SubgroupListModal } from '../screens'
import './SubgroupStrip.css'
import { subgroupLabel } from './subgroupLabel'

const SUBGROUP_STRIP_SIZE = 5

/** The first subgroups, with a button to show all of them. While they are loading, the strip is empty but has its full height. */
export const SubgroupStrip = ({ group }: { group?: DashboardGroup }) => (
  <div className="subgroup-strip">
    <div className="subgroup-strip-content">{group && <Subgroups group={group} />}</div>
  </div>
)

function Subgroups({ group }: { group: DashboardGroup }) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const subgroups = group.childGroups?.results ?? []
  const hiddenCount = (group.totalChildGroups ?? subgroups.length) - SUBGROUP_STRIP_SIZE
  const showAll = () => newModal(<SubgroupListModal group={group} />, undefined, CENTERED)
  return (
    <>
      <button type="button" className="subgroup-strip-label" onClick={showAll}>
        {subgroupLabel(group)}
      </button>
      {subgroups.slice(0, SUBGROUP_STRIP_SIZE).map(({ _id, profile }) => (
        <Link key={_id} to={`/g/${_id}`} title={profile?.full_name ?? undefined} aria-label={profile?.full_name ?? undefined}>
          <Avatar name={profile?.full_name} picture={profile?.picture} size={34} isPerson={false} />
        </Link>
      ))}
      <button
        type="button"
        className="subgroup-strip-more"
        aria-label={t('common:imports.qvWeb.ui.components.group.groupDashboard.all_subgroups', 'All subgroups')}
        onClick={showAll}
      >
        {hiddenCount > 0 ? `+${hiddenCount}` : <MoreIcon />}
      </button>
    </>
  )
}
