import { ListChildGroups } from 'qv-core/graphql/user/generated/queries'
import { ChevronRightIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { Row, RowLink } from '../../../dsc/list/Row'
import { ModalLoading } from '../../../dsc/overlay/ModalLoading'
import { useModal } from '../../../dsc/overlay/useModal'
import { PagedList, usePagedList } from '../../generic/PagedList'
import type { DashboardGroup } from '../group'
import { useGroupText } from '../groupText'
import './SubgroupListModal.css'
import { subgroupLabel } from './subgroupLabel'

export default function SubgroupListModal({ group }: { group: DashboardGroup }) {
  const text = useGroupText(undefined)
  const { closeAllModals } = useModal()
  const subgroups = usePagedList({
    query: ListChildGroups,
    variables: { _id: group._id },
    getPage: ({ groupById }) => groupById?.childGroups,
  })
  const { full_name, picture } = group.profile ?? {}

  return (
    <section className="subgroup-list">
      <header>
        <Avatar name={full_name} picture={picture} size={64} isPerson={false} />
        <div>
          <h2>{full_name}</h2>
          <p>{subgroupLabel(group)}</p>
        </div>
      </header>
      <PagedList
        list={subgroups}
        empty={{ declaration: 'No Subgroups Found' }}
        skeleton={<ModalLoading message={text('groups_loading', 'Loading Groups')} />}
      >
        {(groups) => (
          <ul>
            {groups.map(({ _id, profile }) => (
              <Row
                key={_id}
                element="li"
                avatar={{ name: profile?.full_name, picture: profile?.picture, isPerson: false }}
                end={<ChevronRightIcon />}
              >
                <RowLink to={`/g/${_id}`} onClick={closeAllModals}>
                  {profile?.full_name}
                </RowLink>
                <small dir="auto">{profile?.short_bio}</small>
              </Row>
            ))}
          </ul>
        )}
      </PagedList>
    </section>
  )
}
